#pragma once

#include "client/common/Handler.h"
#include "client/common/KrClip.h"

class KrButton;

/// A scroll bar. Positions go from 0 at the top to 1 at the bottom.
class KrScroller final : public KrClip {
public:
    struct Handlers {
        Handler<double> scrolled;
        Handler<> scrollingEnded;
        Handler<> buttonUp;
        Handler<> buttonDown;
    };

    KrScroller();
    ~KrScroller() override;
    /// The ratio is the thumb's share of the track. An invisible bar takes no input; its owner moves it.
    void initialize(double height, double sizeRatio, const Ref<Clip>& thumb, Handlers handlers, bool invisible = true,
                    bool runAsMobile = true);
    void removeMe();

    void setScrollPosition(double position); ///< tells nobody
    double getScrollPosition() const { return _scrollRatio; }
    void sendScrollRatio();    ///< tells the owner
    void scrollerMouseUpSub(); ///< ends a gesture
    void refreshScrollerSizeRatio(double sizeRatio, bool reportNow);
    bool duringInteraction = false;
    void enableMe();
    void disableMe();

private:
    Handlers _handlers;
    double _scrollRatio = 0;
    double _sizeRatio = 1;
    bool _enabled = true;
    bool _runAsMobile = true;
    Ref<Container> _thumb, _track;
    Ref<KrButton> _btnScrollToStart, _btnScrollToEnd;
};
