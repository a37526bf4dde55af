#pragma once

#include "runtime/base/Object.h"

#include <cstdint>
#include <string>
#include <vector>

class KrClanMemberData;
class Value;

/// A clan with its members. Some holders know only its flag.
class KrClanData final : public Object {
public:
    KrClanData();
    ~KrClanData() override;

    uint32_t clanID = 0;
    std::string name;
    uint32_t leaderID = 0;
    uint32_t ladderProgress = 0;
    uint32_t ladderBattles = 0;
    uint32_t ladderWins = 0;
    std::string flag;                           ///< shapes and colours joined by "_"
    std::vector<Ref<KrClanMemberData>> members; ///< the highest ladder progress first

    void SetData(const Value& serverClan);
    std::string leaderName() const;
    Ref<KrClanMemberData> getClanMemberByPlayerID(uint32_t playerID) const;

private:
    std::string _leaderName;
};
