#pragma once

#include "client/common/Handler.h"
#include "client/common/Singleton.h"

#include <array>
#include <string>
#include <string_view>

class KeyEvent;
class Stage;

/// The keys that are held.
struct KeyboardOutput {
    std::string_view xAxis = "none"; ///< "left" or "right"
    std::string_view yAxis = "none"; ///< "up" or "down"
    bool enter = false;
    int32_t numberKey = -1; ///< 1 to 10
    bool debuggerActivated = false;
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
    void keyChanged(const KeyEvent& event, bool isDown);

    Ref<Stage> _stage;
    OutputFunction _output;
    std::string _activator;
    std::string _typed; // the last nine characters
    std::array<bool, 15> _held{};
};
