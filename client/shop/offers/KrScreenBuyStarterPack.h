#pragma once

#include "client/kit/buttons/KrBasicButton.h"
#include "client/screens/KrBaseScreen.h"

class KrMechView;
class KrStarterPackData;
class Timer;

/// The player's starter pack: what it holds, how long it is offered, and what it costs. There is a screen's name for each kind of pack;
/// they all look like this.
class KrScreenBuyStarterPack final : public KrBaseScreen {
public:
    KrScreenBuyStarterPack();
    ~KrScreenBuyStarterPack() override;
    void initialize() override;
    void refreshScreenSub(std::string_view source);
    void newPlayerData() override { refreshScreenSub(std::string(_source)); }
    void onEnterFrameTrigger() override;
    void backClicked() override { closeScreen(); }
    void notifyRemoved() override;

    void buyClicked();
    void buyStarterPackWithTokensConfirmed();
    void buyConfirmed(); ///< with gold or tokens
    void packBought();
    void packBoughtSub();
    void forceToRedeemMech();
    void closeScreen();

private:
    KrStarterPackData& pack() const;
    std::string description() const;
    void showTexts();
    void showPrice();
    void showContents();
    void showStage();
    void showImprovement(bool isImprovement);
    void showTimeLeft();
    void mechChanged();
    void withdrawQuestion();

    TextField &txtKind = child("txtKind"), &txtTitle = child("txtTitle"), &txtDescription = child("txtDescription"),
              &txtStats = child("txtStats"), &txtTimeLeft = child("txtTimeLeft");
    Container &mcContentsHolder = child("mcContentsHolder"), &mcStageHolder = child("mcStageHolder");
    Clip &mcExtraValue = child("mcExtraValue"), &mcTokens = child("mcTokens");
    KrBasicButton &btnBack = child("btnBack"), &btnBuy = child("btnBuy");
    std::string _source, _price;
    Ref<KrMechView> _mech;
    Ref<Timer> _timer;
    bool _isTimeUp = false;
};
