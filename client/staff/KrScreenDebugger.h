#pragma once

#include "client/screens/KrBaseScreen.h"

#include <deque>

class KrButton;
class KrScroller;

/// The staff's window on what goes to and fro between client and server. It takes lines from the start, also while it is closed.
class KrScreenDebugger final : public KrBaseScreen {
public:
    KrScreenDebugger();
    ~KrScreenDebugger() override;
    void refreshScreen() override;
    void addTrace(std::string_view line); ///< may have markup; its colour follows from its beginning

    void closeClicked();
    void clearClicked();
    void logoutClicked();
    void removeDebuggerClicked();

private:
    void createButtons();
    std::string colouredByKind(std::string_view line) const;
    void refreshDebuggerText();
    void createScroller();
    void drawText();
    void scrollTo(double position);
    void scrollBy(int rows);

    TextField& txtDebugger = child("txtDebugger");
    Node& mcSizer_scroller = child("mcSizer_scroller");
    Ref<KrButton> btnClose, btnClear, btnLogout, btnRemoveDebugger;
    Ref<KrScroller> _scroller;
    std::deque<std::string> _lines; // as many as are shown, the oldest first
};
