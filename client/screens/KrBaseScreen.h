#pragma once

#include "client/common/Handler.h"
#include "client/common/KrBaseClass.h"
#include "client/events/KrPubSub.h"
#include "runtime/value/Numbers.h"

#include <vector>

class KrButton;

/// How a screen sets up a button. As a rule it leaves the handler to the touch tables.
struct ButtonSetup {
    std::string_view caption = {};
    std::string_view colour = {};  ///< of its plate
    std::string_view picture = {}; ///< an asset of the library "general"
    Handler<> click = {};
    bool isSilent = false;
};

/// Base of every screen. The screens manager makes it, shows it in its layer, steps it, finds touches on its buttons and lets it go.
///
/// A screen says in its constructor what others reach by name: buttons that are made later, `member("btnBack", btnBack)`, and operations,
/// `handler("backClicked", &KrScreenNews::backClicked)`. Designed children need no saying, nor do the operations of a screen's life below,
/// except for `backClicked`; a screen whose `refreshScreen` takes arguments names its own.
class KrBaseScreen : public KrBaseClass {
public:
    KrBaseScreen();
    ~KrBaseScreen() override;

    // A screen's life, in this order.
    virtual void initialize(); ///< once, when the name is set and the screen not yet shown; managers and texts are at hand from then on
    virtual void refreshScreen() {}         ///< by whoever opens it, again for other content
    void languageUpdate(bool redo = false); ///< sets the texts when they are in another language, or with `redo` anyway
    virtual void onEnterFrameTrigger() {}   ///< every tick, for the screens in the tick's list
    /// After every login, also a silent one: shows what the server has, and nothing older over it. What this screen has asked for is lost.
    virtual void newPlayerData() { refreshScreen(); }
    virtual void backClicked() {} ///< the back button and the device's back key
    virtual void removeMe();      ///< closes it and releases what it holds
    virtual void notifyRemoved(); ///< by the screens manager, before it leaves the display; ends what `sub` began

    bool isInteractive = true; ///< false: touches don't find the buttons that lie directly on the screen

    // By name, for touches and for callers who don't know the class.
    bool has(std::string_view operation) const { return _operations.has(operation); }
    virtual Argument call(std::string_view operation, Operations::Arguments arguments = {}); ///< an error for one that it doesn't have
    bool knowsMember(std::string_view name) const { return _members.contains(name) || find(name); }
    Node* getMember(std::string_view name) const; ///< a member or designed child; nothing for one that isn't there or not yet made
    void setMember(std::string_view name, const Ref<Node>& node); ///< an error for names that the screen hasn't said

protected:
    void growIntoPlace();        ///< as dialogs do when they open
    void ignoreTapsOnTheirWay(); ///< for a moment: they are meant for what stood here before, or lies beneath
    virtual void setTexts() {}   ///< those that depend on the language alone
    /// Makes a member's button, of a kind such as "regular", where the design has its `mcSizer_`.
    KrButton& createButton(std::string_view member, std::string_view kind, const ButtonSetup& setup);

    /// What others may call by that name. If the method has defaults, they are named here, too.
    template<class Screen, class Method> void handler(std::string name, Method Screen::*method, std::vector<Argument> defaults = {}) {
        _operations.add(std::move(name), static_cast<Screen*>(this), method, std::move(defaults));
    }
    /// The same for an object that does a part of the screen's work.
    template<class Owner, class Method> void operation(std::string name, Owner& owner, Method method, std::vector<Argument> defaults = {}) {
        _operations.add(std::move(name), &owner, method, std::move(defaults));
    }
    /// What is made later or isn't a direct child: touches find it by that name, and the button factory puts it there.
    template<class T> void member(std::string name, Ref<T>& field) {
        _members.insert_or_assign(std::move(name), Member{[&field] { return static_cast<Node*>(field.get()); },
                                                          [&field](const Ref<Node>& node) { field = dynamic_cast<T*>(node.get()); }});
    }
    void member(std::string name, Node& node) {
        _members.insert_or_assign(std::move(name), Member{[&node] { return &node; }, nullptr});
    }

    /// Listens to the bus until the screen is removed. The method takes the data or nothing.
    template<class Screen, class... Data> void sub(std::string_view message, void (Screen::*method)(Data...)) {
        _pubSubTokens.push_back(KrPubSub::sub(message, static_cast<Screen*>(this), method));
    }
    void trackButtonClick(std::string_view label, double value = NOT_SET, const std::vector<Value>& more = {});

private:
    struct Member {
        std::function<Node*()> get;
        std::function<void(const Ref<Node>&)> set;
    };

    Operations _operations;
    std::map<std::string, Member, std::less<>> _members;
    std::vector<int32_t> _pubSubTokens;
};
