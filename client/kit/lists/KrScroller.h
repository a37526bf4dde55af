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
    void initialize(double height, double sizeRatio, const Ref<Clip>& thumb, Handlers handlers, bool invisible = true);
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
    Ref<KrButton> makeArrow(std::string_view design, double y, Handler<> click);
    double trackLength() const;
    double range() const; // that the thumb can move
    void trackClicked();
    void pressed();
    void dragged();
    void released();

    Handlers _handlers;
    double _height = 0;
    double _thumbLength = 0;
    double _scrollRatio = 0;
    double _grip = 0; // where the pointer holds the thumb
    bool _enabled = true;
    Ref<Container> _track, _thumb;
    std::string _thumbDesign = "Grp_scrollerContent";
    Ref<KrButton> _btnScrollToStart, _btnScrollToEnd;
};
