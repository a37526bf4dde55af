#pragma once

#include "client/dialogs/QuestionContent.h"
#include "client/screens/KrScreensManager.h"

#include <functional>

class KrDataManager;
class KrPlayerProfile;
class KrRemoteManager;
class KrSocketManager;

/// What the confirmation box shows and does for a type of question. Every feature registers its own, in its own room:
///
///     void addClanQuestions(Questions& ask) {
///         ask("tryToLeaveClan", {.content = shows(text("confirmation_tryToLeaveClan"), ASK), .confirmed = …});
///     }
///     const QuestionArea CLAN_QUESTIONS(addClanQuestions);
struct QuestionType {
    std::function<QuestionContent(const Question&)> content = {}; ///< without it the text "confirmation_" and the type, with an OK
    std::function<void(const Question&)> shown = {};
    std::function<void(const Question&)> confirmed = {}; ///< also by an OK
    std::function<void(const Question&)> cancelled = {};
};

class Questions {
public:
    void operator()(std::string_view type, QuestionType question); ///< an error for a type that exists already
    const QuestionType* find(std::string_view type) const;
    static const Questions& all(); ///< of every area in the program

private:
    std::map<std::string, QuestionType, std::less<>> _types;
};

class QuestionArea {
public:
    using Add = void (*)(Questions&);
    explicit QuestionArea(Add add);
};

/// What questions are made of.
namespace questions {
using Content = std::function<QuestionContent(const Question&)>;
using Effect = std::function<void(const Question&)>;
using Parts = std::vector<std::string_view>;

inline const Parts OK{"btnOKOnly"}, ASK{"btnCancel", "btnConfirm"}, ENTER{"mcInput", "btnCancel", "btnConfirm"},
    NAME{"mcInput", "btnOKOnly"}, WAIT{"mcSandClock"}, WAIT_OR_CANCEL{"mcSandClock", "btnCancelOnly"}, CANCEL{"btnCancelOnly"},
    GO_TO_WORKSHOP{"btnHanger"}, NO_BUTTON{};

KrDataManager& data();
KrPlayerProfile& profile(); ///< the user's own
KrScreensManager& screens();
KrRemoteManager& remote();
KrSocketManager& server();

// A phrase makes a text of what the question is about.
using Phrase = std::function<std::string(const Question&)>;
using Fillings = std::vector<std::pair<std::string_view, Phrase>>;

std::string id1(const Question& question);
std::string id2(const Question& question);
std::string id1WithCommas(const Question& question);
std::string id2WithCommas(const Question& question);
Phrase fixed(std::string text);
Phrase text(std::string key, const Fillings& fillings = {}); ///< by its key, with phrases in the place of its placeholders
Phrase tag(std::string_view colour);                         ///< only opens: the text itself closes it
Phrase in(std::string_view colour, Phrase phrase);
Phrase legendary(Phrase phrase); ///< in the colour of legendary items
Phrase operator+(const Phrase& first, const Phrase& second);
extern const Phrase GOLD, TOKENS, LEGENDARY; ///< tags of these colours

std::string getText(std::string_view key);
std::string withCommas(double number);
std::string nameTypedIn(std::string_view screenName); ///< what the player is typing there, safe as markup

Content shows(const Phrase& message, const Parts& parts = OK, std::string_view badge = "");
Content asksForSecret(const Phrase& message);

// What answers do.
void show(std::string_view type); ///< the next question
Effect opens(std::string_view type);
Effect then(const Effect& effect, std::string_view type);
Effect tellIfOpen(std::string_view screen, std::string_view operation);
Effect tellWithInput(std::string_view screen, std::string_view operation);
template<class... Arguments> Effect tell(std::string_view screen, std::string_view operation, Arguments... arguments) {
    return [=](const Question&) { screens().tell(screen, operation, arguments...); };
}
}
