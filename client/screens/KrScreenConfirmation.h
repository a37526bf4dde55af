#pragma once

#include "client/screens/KrBaseScreen.h"

/// The one box for questions and notifications. A newer one replaces what is shown. Types are ids such as "pleaseWait"; two numbers fill
/// their texts.
class KrScreenConfirmation final : public KrBaseScreen {
public:
    using Handler = std::function<void(bool confirmed)>;

    KrScreenConfirmation();
    ~KrScreenConfirmation() override;
    void initialize() override;
    void onEnterFrameTrigger() override;
    void backClicked() override;
    void removeMe() override; ///< only hides the sand clock: the box is closed by `removeScreen`

    void displayQuestionOrNotification(std::string_view type, int64_t id1 = -1, int64_t id2 = -1, Handler handler = {});
    void displayCustomYesNoQuestion(std::string_view text, Handler handler);
    void displayCustomMessage(std::string_view text, Handler handler = {});
    void displayCustomLoading(std::string_view text);
    void displayCustomLockedMessage(std::string_view text);   ///< without a button
    const std::string& getQuestionOrNotificationType() const; ///< the one shown now or last

    // Shown as soon as nothing else is in the way.
    void displayUrgentMessage(std::string_view type);
    void displayCustomUrgentMessage(std::string_view text);
    void resetUrgentMessage();

    // For the types "serverNotification", "newClanMember" and "clanMemberLeft".
    std::string serverNotification_text;
    std::string urgentMessageClanMemberName;

    // Answers, as the touch dispatch calls them.
    void confirmClicked();
    void cancelClicked();
    void registerClicked();
    void hangerClicked();
    void appStoreClicked();
    void getCreditsClicked();
    void getTokensClicked();
    void acceptTermsOfUseClickedSub();

private:
    struct Showing;
    std::unique_ptr<Showing> _showing;
};
