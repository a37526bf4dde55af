#pragma once

#include "client/kit/buttons/KrBasicButton.h"
#include "client/rewards/KrRewardData.h"
#include "client/screens/KrBaseScreen.h"

/// How a battle or a mission has ended, and what it has brought. It stays open behind this until the player goes on.
class KrScreenBattleResult final : public KrBaseScreen {
public:
    enum class Kind {
        Plain,
        Arena,       ///< where a premium account brings more
        NextMission, ///< with a short way into it
        ClanBoss,
        ClanWar
    };
    explicit KrScreenBattleResult(Kind kind);
    void initialize() override;
    void refreshScreen() override;   ///< once the result is credited
    void newPlayerData() override {} ///< what the battle has brought stays true
    void backClicked() override;

    void setPrizes(int32_t gold, int32_t XP, int32_t arenaCoins, int32_t nukes, const Ref<KrRewardData>& reward);
    bool isInNextMissionMode() const { return _kind == Kind::NextMission; }

private:
    void showTitle();
    void showPrizes();
    void showAttack();
    void showDamage();
    void showScore();
    void showPremium();
    void premiumBought();
    void showVideo();
    void videoClicked();
    void videoWatched(const Ref<KrRewardData>& more);
    void addReward(const Ref<KrRewardData>& more); ///< that the battle pays afterwards
    void addAmount(std::string_view icon, int32_t amount, uint32_t bonusPercent = 0);
    void addLevel();
    void addItemsAndBoxes();
    void addFragments(int32_t itemID, uint32_t amount);
    void arrange();
    void nextMissionClicked();
    void premiumClicked();
    void showOpponentKeys();
    void chatClicked();
    void inviteToClanClicked();
    uint32_t getRewardSaleEffect(uint32_t storeSection) const;

    const Kind _kind;
    bool _isMission = false;  ///< a whole one
    bool _hasWatched = false; ///< the video that brings more
    int32_t _gold = 0, _XP = 0, _arenaCoins = 0, _nukes = 0;
    Ref<KrRewardData> _reward;
    std::vector<Ref<Node>> _amounts, _things; ///< the prizes, in two rows

    TextField& txtTitle = child("txtTitle");
    TextField& txtReward = child("txtReward");
    TextField& txtAttack = child("txtAttack");
    TextField& txtPremium = child("txtPremium");
    Clip& mcRibbon = child("mcRibbon");
    Clip& mcPremium = child("mcPremium");
    Container& mcPrizes = child("mcPrizes");
    KrBasicButton& btnContinue = child("btnContinue");
    KrBasicButton& btnWorldMap = child("btnWorldMap");
    KrBasicButton& btnNextMission = child("btnNextMission");
    KrBasicButton& btnPremium = child("btnPremium");
    KrBasicButton& btnChat = child("btnChat");
    KrBasicButton& btnInviteToClan = child("btnInviteToClan");
    KrBasicButton& btnVideo = child("btnVideo");
};
