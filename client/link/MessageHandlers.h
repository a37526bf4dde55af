#pragma once

#include "runtime/value/Value.h"

#include <functional>
#include <map>
#include <set>

/// What happens when the server sends something. Every feature registers the messages that it understands, in its own source file:
///
///     void addClanMessages(MessageHandlers& on) {
///         on("KRV_CLAN_LEFT", [](const Value& message) { … });
///     }
///     const MessageArea CLAN_MESSAGES(addClanMessages);
class MessageHandlers {
public:
    using Handler = std::function<void(const Value& message)>;
    using AnswerHandler = std::function<void(const Value& message, const Value& question)>; ///< the request, with its fields

    void operator()(std::string_view name, Handler handler); ///< an error for a name that has one already
    /// For messages that mean the same.
    void operator()(std::initializer_list<std::string_view> names, const Handler& handler);
    /// For the answer to the request of the same name. Who sends that waits for it: see OpenRequests.h.
    void answer(std::string_view name, Handler handler) { answer(name, {name}, std::move(handler)); }
    /// For an answer to one of these requests, such as a refusal that several have in common.
    void answer(std::string_view name, std::initializer_list<std::string_view> requests, Handler handler);
    /// For answers that don't say what they answer. The question is absent when nobody has asked.
    void answer(std::string_view name, AnswerHandler handler) { answer(name, {name}, std::move(handler)); }
    void answer(std::string_view name, std::initializer_list<std::string_view> requests, AnswerHandler handler);
    /// The same for a message that is handled elsewhere, or as one of a battle's.
    void answers(std::string_view name, std::initializer_list<std::string_view> requests);
    /// For what the server says before it closes the link: that doesn't wait for the player's data.
    void lastWords(std::string_view name, Handler handler);
    /// For a battle's numbered messages: they wait until their number is next and the battle screen is ready for it. Each applies its
    /// `syncData` first.
    void inBattleOrder(std::string_view name, Handler handler);
    /// The same for one that only waits while `isNumbered`, and else is handled at once.
    void inBattleOrder(std::string_view name, Handler handler, std::function<bool()> isNumbered);

    const Handler* find(std::string_view name) const;
    bool isInBattleOrder(std::string_view name) const; ///< now
    bool isLastWords(std::string_view name) const { return _lastWords.contains(name); }
    bool hasAnswer(std::string_view request) const { return _answers.contains(request); }
    bool isAnswer(std::string_view name, std::string_view request) const;
    bool needsQuestion(std::string_view request) const { return _needQuestion.contains(request); } ///< an answer to it does
    std::vector<std::string> names() const;
    static const MessageHandlers& all(); ///< of every area in the program

private:
    struct Entry {
        Handler handler;
        std::function<bool()> isNumbered; // none: never
    };
    void add(std::string_view name, Handler handler, std::function<bool()> isNumbered);
    std::map<std::string, Entry, std::less<>> _handlers;
    std::map<std::string, std::set<std::string, std::less<>>, std::less<>> _answers; // by request
    std::set<std::string, std::less<>> _needQuestion, _lastWords;
};

/// A constant of this type brings a feature's handlers into the program.
class MessageArea {
public:
    using Add = void (*)(MessageHandlers&);
    explicit MessageArea(Add add);
};
