/*
 * Gathers the question types that features register, and looks them up when a question is shown or
 * answered. Constructing a QuestionArea stores a function pointer; the first call of
 * Questions::all() runs the stored functions and keeps the finished table. contentOf and the three
 * functions for shown, confirmed and cancelled all search that table. The helpers in questions
 * return closures that do their work when called with a question, so building one reads no game
 * state.
 */
#include "client/dialogs/QuestionArea.h"

#include "client/dialogs/KrScreenConfirmation.h"
#include "client/game/KrDataManager.h"
#include "client/game/KrPlayerProfile.h"
#include "client/items/ItemRarityResolver.h"
#include "client/link/KrRemoteManager.h"
#include "client/link/KrSocketManager.h"
#include "client/screens/KrScreensManager.h"
#include "client/texts/KrLanguageManager.h"
#include "client/texts/TextChanges.h"
#include "client/utils/ColourText.h"
#include "client/utils/TextUtils.h"
#include "runtime/text/Markup.h"
#include "runtime/text/VisibleText.h"

namespace {
// A static inside a function is created at its first use, so QuestionArea objects in other source
// files can register during static initialisation, whatever order those files start in.
auto& areas() {
    static std::vector<QuestionArea::Add> all;
    return all;
}
}

// A duplicate throws while all() is building its table. The table then stays unbuilt, and the next
// call of all() tries again.
void Questions::operator()(std::string_view type, QuestionType question) {
    if (!_types.emplace(type, std::move(question)).second) throw std::logic_error("two questions are called " + std::string(type));
}

const QuestionType* Questions::find(std::string_view type) const {
    const auto found = _types.find(type);
    return found != _types.end() ? &found->second : nullptr;
}

// The list is fixed at the first call: an area constructed later is left out, so nothing may call
// this during static initialisation. An area's function must not call it either, as the table is
// still being built.
const Questions& Questions::all() {
    static const Questions questions = [] {
        Questions all;
        for (const QuestionArea::Add add : areas()) add(all);
        return all;
    }();
    return questions;
}

// A type that is unregistered, or registered without content, falls back to its own text:
// "pleaseWait" would show "confirmation_pleaseWait" with the OK button.
QuestionContent contentOf(const Question& question) {
    const QuestionType* type = Questions::all().find(question.type);
    return type && type->content ? type->content(question) : questions::shows(questions::text("confirmation_" + question.type))(question);
}

// Does nothing for an unknown type or one without this handler, as do the two functions below.
void questionShown(const Question& question) {
    if (const QuestionType* type = Questions::all().find(question.type); type && type->shown) type->shown(question);
}
void questionConfirmed(const Question& question) {
    if (const QuestionType* type = Questions::all().find(question.type); type && type->confirmed) type->confirmed(question);
}
void questionCancelled(const Question& question) {
    if (const QuestionType* type = Questions::all().find(question.type); type && type->cancelled) type->cancelled(question);
}

QuestionArea::QuestionArea(Add add) { areas().push_back(add); }

namespace questions {
KrDataManager& data() { return *KrDataManager::gi(); }
KrPlayerProfile& profile() { return *data().myProfile(); }
KrScreensManager& screens() { return *KrScreensManager::gi(); }
KrRemoteManager& remote() { return *KrRemoteManager::gi(); }
KrSocketManager& server() { return *remote().socketM; }

std::string id1(const Question& question) { return std::to_string(question.id1); }
std::string id2(const Question& question) { return std::to_string(question.id2); }
std::string id1WithCommas(const Question& question) { return withCommas(double(question.id1)); }
std::string id2WithCommas(const Question& question) { return withCommas(double(question.id2)); }

Phrase fixed(std::string text) {
    return [=](const Question&) { return text; };
}
// The key and fillings are copied, but the placeholders are views and must outlive the phrase, as
// literals do. The text is looked up at each call, in the language manager's current state.
Phrase text(std::string key, const Fillings& fillings) {
    return [=](const Question& question) {
        std::vector<TextChanges::Filling> phrases;
        for (const auto& [placeholder, phrase] : fillings) phrases.emplace_back(placeholder, phrase(question));
        return TextChanges::fillText(getText(key), std::move(phrases));
    };
}
Phrase tag(std::string_view colour) { return fixed(colourTag(colour)); }
Phrase in(std::string_view colour, Phrase phrase) {
    return [=](const Question& question) { return coloured(colour, phrase(question)); };
}
Phrase legendary(Phrase phrase) { return in(ItemRarityResolver::COLOR_LEGENDARY_ITEM, std::move(phrase)); }
Phrase operator+(const Phrase& first, const Phrase& second) {
    return [=](const Question& question) { return first(question) + second(question); };
}
// Other source files must not copy these in their own static initialisation, as the order between
// files is not fixed. Functions given to QuestionArea run later, from all().
const Phrase GOLD = tag(KrDataManager::COLOR_GOLD), TOKENS = tag(KrDataManager::COLOR_TOKENS),
             LEGENDARY = tag(ItemRarityResolver::COLOR_LEGENDARY_ITEM);

std::string getText(std::string_view key) { return KrLanguageManager::gi()->getText(key); }
std::string withCommas(double number) { return TextUtils::getNumberWithComma(number); }
std::string nameTypedIn(std::string_view screenName) {
    const auto screen = screens().getScreen(screenName);
    const auto* field = screen ? dynamic_cast<TextField*>(screen->getMember("txtInputName")) : nullptr;
    return field ? escapeMarkup(visibleText(field->text())) : "";
}

Content shows(const Phrase& message, const Parts& parts, std::string_view badge) {
    return [=](const Question& question) { return QuestionContent{message(question), parts, badge}; };
}
Content asksForSecret(const Phrase& message) {
    return [=](const Question& question) { return QuestionContent{.message = message(question), .parts = ENTER, .isInputSecret = true}; };
}

void show(std::string_view type) { screens().screenConfirmation()->displayQuestionOrNotification(type); }
Effect opens(std::string_view type) {
    return [=](const Question&) { show(type); };
}
// The effect runs before the next question opens, and must not be empty, or calling it throws.
Effect then(const Effect& effect, std::string_view type) {
    return [=](const Question& question) {
        effect(question);
        show(type);
    };
}
Effect tellIfOpen(std::string_view screen, std::string_view operation) {
    return [=](const Question&) { screens().tellIfOpened(screen, operation); };
}
// Meant for confirmed: the input is filled once the question is answered.
Effect tellWithInput(std::string_view screen, std::string_view operation) {
    return [=](const Question& question) { screens().tell(screen, operation, question.input); };
}
}
