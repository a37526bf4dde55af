#pragma once

#include "client/dialogs/UrgentMessage.h"
#include "client/screens/KrBaseScreen.h"

#include <array>

class KrButton;
class KrItem;
struct KeyboardOutput;
struct QuestionContent;

/// The one box for questions and notifications. A newer one replaces what is shown. Types are ids such as "pleaseWait"; two numbers fill
/// their texts. What they show and do, their features say: see QuestionArea.h.
class KrScreenConfirmation final : public KrBaseScreen {
public:
    using Handler = std::function<void(bool confirmed)>;

    KrScreenConfirmation();
    ~KrScreenConfirmation() override;
    void initialize() override;
    void onEnterFrameTrigger() override;
    void backClicked() override;
    void removeMe() override; ///< only ends what goes on in it: the box is closed by `removeScreen`

    /// The handler is for "changePlayerName_tutorial", whose name is then the game state's `userName`.
    void displayQuestionOrNotification(std::string_view type, int64_t id1 = -1, int64_t id2 = -1, Handler handler = {});
    void displayCustomYesNoQuestion(std::string_view text, Handler handler);
    void displayCustomChoice(std::string_view text, Handler handler); ///< the same, but No leads on, too: the back key only closes it
    void displayCustomMessage(std::string_view text, Handler handler = {});
    void displayCustomLoading(std::string_view text);
    void displayWaiting(); ///< "pleaseWait", until the answer's handler closes the box; it gives up when none comes
    void endWaiting();     ///< closes it, unless it says something else by now, or what it waits for is still open
    void displayCustomLockedMessage(std::string_view text);                             ///< without a button
    const std::string& getQuestionOrNotificationType() const { return _question.type; } ///< the one shown now or last
    bool isShowing(std::string_view type) const { return isOpen() && _question.type == type; }

    // Shown as soon as nothing else is in the way.
    void displayUrgentMessage(std::string_view type);
    void displayCustomUrgentMessage(std::string_view text);
    void resetUrgentMessage();
    void closeUnlessUrgent(); ///< whatever else it says; such a message is read first

    // For the types "serverNotification", "newClanMember" and "clanMemberLeft".
    std::string serverNotification_text;
    std::string urgentMessageClanMemberName;
    uint32_t wrongAccessCodes = 0; ///< for the staff's tools, since the program started

    // Answers, as the touch dispatch calls them.
    void confirmClicked();
    void cancelClicked();
    void registerClicked();
    void hangerClicked();
    void appStoreClicked();
    void getCreditsClicked();
    void getTokensClicked();
    void acceptTermsOfUseClickedSub();
    void termsOfUseLinkClicked();

private:
    // Showing.
    void show(const Question& question, Handler handler = {});
    void build();
    void setTexts() override;
    void fill(const QuestionContent& content);
    void showItem(const QuestionContent& content);
    void showTerms(const std::string& terms);
    void takeKeys();
    void showName();
    void arrangeButtons();
    void arrange(const std::string& message);
    void inputFocused() { mcInputText1Background.stopAt("focus"); }
    void inputLeft() { mcInputText1Background.stopAt("empty"); }
    bool isOpen() const { return parent(); }
    void close();

    // Answering.
    bool isComplete();
    void answer(bool confirmed);
    void keyboardOutput(KeyboardOutput output);

    Clip& mcBackground = child("mcBackground");
    Clip& mcBadge = child("mcBadge");
    Clip& mcItem = child("mcItem");
    Node& mcSandClock = child("mcSandClock");
    TextField& txtNotification = child("txtNotification");
    Container& mcRanks = child("mcRanks");
    Clip& mcInput = child("mcInput");
    TextField& txtInput1 = mcInput.child("txtInput1");
    Clip& mcInputText1Background = mcInput.child("mcInputText1Background");
    Clip& mcTutorialArrow_inputName = mcInput.child("mcTutorialArrow_inputName");
    Clip& mcTerms = child("mcTerms");
    TextField& txtTermsOfUse = mcTerms.child("txtTermsOfUse");
    Node& mcV = mcTerms.child("mcV");
    Node& mcErrorMarkTermsOfUse = mcTerms.child("mcErrorMarkTermsOfUse");

    std::array<Ref<KrButton>, 10> _buttons; // made for the first question
    Ref<KrItem> _item;
    Question _question;
    Handler _handler;
    uint32_t _questionsShown = 0;
    uint64_t _turn = 0; // in which it was shown: see OpenRequests.h
    UrgentMessage _urgentMessage;
    bool _isUrgent = false; // what is shown now
    bool _focusInputTextOnNextFrame = false;
    bool _isLoggingOut = false;
};
