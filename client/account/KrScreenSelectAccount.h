#pragma once

#include "client/screens/KrBaseScreen.h"

class KrButton;

/// A sign-in has met two players: the one who plays now, and another who is linked to the service already. One of them is kept.
class KrScreenSelectAccount final : public KrBaseScreen {
public:
    KrScreenSelectAccount();
    ~KrScreenSelectAccount() override;
    void initialize() override;
    void setData(const Value& currentPlayer, const Value& newPlayer); ///< `playerID`, `name` and `level`
    void backClicked() override;
    void newPlayerData() override { backClicked(); }

private:
    struct User {
        uint32_t playerID = 0;
        std::string name;
        int32_t level = 0;
    };
    static User readUser(const Value& user);
    void show(const User& user, TextField& name, TextField& level);
    void currentPlayerClicked() { userClicked(_currentPlayer.playerID); }
    void newPlayerClicked() { userClicked(_newPlayer.playerID); }
    void userClicked(uint32_t playerID);
    void onConfirm(bool yes);

    TextField& txtTitle = child("txtTitle");
    TextField& txtDesc = child("txtDesc");
    TextField& txtUsername1 = child("txtUsername1");
    TextField& txtUsername2 = child("txtUsername2");
    TextField& txtLevel1 = child("txtLevel1");
    TextField& txtLevel2 = child("txtLevel2");
    Ref<KrButton> btnUser1, btnUser2, btnBack;

    User _currentPlayer, _newPlayer;
    uint32_t _selectedPlayerID = 0;
};
