#pragma once

#include "client/kit/buttons/KrBasicButton.h"
#include "client/mech/view/KrMechView.h"
#include "client/screens/KrBaseScreen.h"

/// Asks whether to spend gold or tokens on something. Whoever asks, does the purchase.
class KrScreenBuyConfirmation final : public KrBaseScreen {
public:
    static constexpr uint32_t CURRENCY_TOKENS = 1, CURRENCY_GOLD = 2;

    KrScreenBuyConfirmation();
    struct Offer {
        uint32_t currency = CURRENCY_TOKENS;
        std::function<uint32_t()> cost; ///< a login may change it
        std::string title, description, buyText, cancelText;
        Answer<> buy, cancel;
        Ref<KrMechView> mechView = {}; ///< stands above the texts, under sparks
    };
    void show(const Offer& offer);
    void backClicked() override;
    void newPlayerData() override { showCost(); }
    void notifyRemoved() override;

private:
    void showCost();
    void buyClicked();
    void stepMech();
    void createElectricity();
    int32_t holding() const; // of the currency asked for

    TextField &txtTitle = child("txtTitle"), &txtDescription = child("txtDescription"), &txtCost = child("txtCost");
    Container& mcMechHolder = child("mcMechHolder");
    KrBasicButton &btnCancel = child("btnCancel"), &btnBuy = child("btnBuy"), &btnBack = child("btnBack");
    Offer _offer;
};
