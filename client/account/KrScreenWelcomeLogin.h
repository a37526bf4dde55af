#pragma once

#include "client/account/AccountForm.h"
#include "client/kit/widgets/KrInputFrame.h"

#include <unordered_map>

/// The form for user name and password: of the game's own login, or of an own account that is connected to the player's.
class KrScreenWelcomeLogin final : public AccountForm {
public:
    KrScreenWelcomeLogin();
    ~KrScreenWelcomeLogin() override;
    void refreshScreen(bool connectAccount);
    void backClicked() override;
    void loginClicked();
    void registerClicked();
    void facebookLoginClicked();
    void forgotPasswordClickedSub();

    void loginSuccess();
    void loginFailed(std::string_view error = ""); ///< "" after a logout, or when nobody says why
    void showLoginError(const std::string& error); ///< in the player's words
    void showWrongUsernamePasswordError();
    void removeSavedPassword();

    bool usernameFilledFromRegisterScreen = false; ///< the next refresh leaves the user name alone

private:
    void build();
    void createButtons();
    void setTexts() override;
    void fillWithLastLogin();
    bool isInputCorrect();
    void complain(std::string_view text, std::string_view mark);
    void showBanned(std::string text);
    void showFirstChoice();
    void drawTexts() override;
    void switchFromWellcomeScreenToLoading();

    std::pair<std::string_view, std::string_view> _complaint; // the last one, unless it is the same in every language
    TextField& txtTitle = child("txtTitle");
    TextField& txtUsername = child("txtUsername");
    TextField& txtPassword = child("txtPassword");
    TextField& txtError = child("txtError");
    TextField& txtForgotPassword = child("txtForgotPassword");
    TextField& txtRememberPassword = child("txtRememberPassword");
    TextField& txtFacebookLogin = child("txtFacebookLogin");
    KrInputFrame& mcTextInput_username = child("mcTextInput_username");
    KrInputFrame& mcTextInput_password = child("mcTextInput_password");
    Clip& mcBlackBackground = child("mcBlackBackground");
    Clip& mcTextsHolder = child("mcTextsHolder"); // beneath the inputs, which take touches
    Ref<KrButton> btnLogin, btnRegister, btnFacebookLogin, btnBack;
};
