#pragma once

#include "client/common/ManagerAccess.h"
#include "runtime/value/Value.h"

struct AdvertSettings;
struct BattleSettings;
struct CampaignSettings;
struct ClanSettings;
struct MechSettings;
struct ProgramSettings;
struct ShopSettings;

/// What the server sets. Flags and numbers hold until the next login replaces them. Each feature has a record of its own, with our
/// defaults.
class ServerSettings : protected virtual ManagerAccess {
public:
    ServerSettings();
    ~ServerSettings();

    const std::unique_ptr<MechSettings> mechSettings;
    const std::unique_ptr<BattleSettings> battleSettings;
    const std::unique_ptr<CampaignSettings> campaignSettings;
    const std::unique_ptr<ClanSettings> clanSettings;
    const std::unique_ptr<ShopSettings> shopSettings;
    const std::unique_ptr<AdvertSettings> advertSettings;
    const std::unique_ptr<ProgramSettings> programSettings;

    /// The server's setting; else, when asked for or in the tutorial, a guest's test value; else the default. Numbers in texts equal
    /// numbers: `getGeneralSetting("raidEnabled", 0) == 1`.
    Value getGeneralSetting(std::string_view key, const Value& defaultValue, bool useABTest = false) const;
    Value getStructuredSetting(std::string_view key) const; ///< one that holds JSON; absent when there is none
    Value generalSettings = Value::object();
    struct ABTestData {
        Value flags;
        int32_t bucketID = 0;
        std::string bucketName;
    } abTestData;

    uint32_t weightOverload() const; ///< allowed above the maximum; 0 for players below its level
    void setWeightOverload(uint32_t overload) { _weightOverload = overload; }
    uint32_t missionExplosiveChainDamageReduction() const; ///< percent of its hit points that a damaged enemy lacks in battle
    bool useMissionGameplayImprovements(uint32_t storyID, int32_t missionSlot) const;
    bool clanBossEnabled() const;
    bool newVisualEffects() const;

private:
    uint32_t _weightOverload = 0;
};
