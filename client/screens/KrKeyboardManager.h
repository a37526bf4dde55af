#pragma once

#include "client/common/Handler.h"
#include "client/common/Singleton.h"

#include <set>
#include <string>
#include <string_view>

class KeyEvent;
class Stage;

/// The keys that are held.
struct KeyboardOutput {
    std::string_view xAxis = "none"; ///< "left" or "right"
    std::string_view yAxis = "none"; ///< "up" or "down"
    bool enter = false;
    int32_t numberKey = -1;         ///< 1 to 10
    bool debuggerActivated = false; ///< the last press completed the debugger's sequence
};

/// Tells one listener of the keys that the game uses, while somebody has activated it; reached as `keyboardM`.
class KrKeyboardManager final : public Object, public Singleton<KrKeyboardManager> {
public:
    using OutputFunction = Handler<KeyboardOutput>;

    KrKeyboardManager();
    ~KrKeyboardManager() override;
    void initialize();
    void setStagePointer(Stage& stage);

    const std::string& activator() const { return _activator; }
    void activateMe(std::string_view activator);
    void deactivateMe();
    void setKeyboardOutputFunction(OutputFunction output, std::string_view caller = ""); ///< replaces any other
    void removeKeyboardOutputFunction(std::string_view caller = "");

private:
    void keyDown(const KeyEvent& event);
    void keyUp(const KeyEvent& event);
    void sendOutput();
    int32_t numberKey() const;

    Ref<Stage> _stage;
    OutputFunction _output;
    std::string _activator;
    std::set<uint32_t> _held;
    std::string _debuggerSequence; // none is never typed
    std::string _typed;            // the last characters, as many as the sequence has
    bool _debuggerActivated = false;
};
