#pragma once

#include "client/common/Handler.h"
#include "client/common/KrBaseClass.h"
#include "runtime/base/Answer.h"

#include <deque>

class KrContentPackLibraryPackRow;
class Timer;
class WheelEvent;

/// A pack of the library: a column of rows that follows the finger. A locked one lies in the dark and can only be looked at.
class KrContentPackLibraryPack final : public KrBaseClass {
public:
    using Rows = std::vector<std::vector<int32_t>>;
    using ItemTapped = Handler<uint32_t, int32_t>; ///< pack and item

    KrContentPackLibraryPack(uint32_t packID, double width, double height, const Rows& rows, ItemTapped onItemTapped, bool inView,
                             bool locked);
    ~KrContentPackLibraryPack() override;

    bool inView() const { return _inView; }
    void setInView(bool inView);
    void addLockedMessage(const Ref<Clip>& message);
    void startUnlockPackAnimation(Answer<> completed); ///< a button uncovers the pack, which then rolls back to its top

private:
    void addRow(const std::vector<int32_t>& row, bool locked);
    void showRows();
    bool isRowInView(const KrContentPackLibraryPackRow& row) const;
    void cover(const Ref<Clip>& message);
    double lowest() const { return std::min(0.0, _height - _totalHeight); }
    void scrollTo(double offset);

    void pressed();
    void released();
    void tapped(const Event& event);
    void wheelTurned(const WheelEvent& wheel);
    void step();
    void follow();
    void returnToTop();
    void unlockClicked();
    void removeCover();

    const uint32_t _packID;
    const double _width;
    double _height; // of what is beneath the title
    double _totalHeight = 0;
    const ItemTapped _onItemTapped;
    const bool _isLocked;
    bool _inView = false;

    std::vector<Ref<KrContentPackLibraryPackRow>> _rows;
    const Ref<Container> _rowsHolder = make<Container>();
    const Ref<Container> _touchArea = make<Container>();
    const Ref<Container> _cover = make<Container>();
    Ref<Timer> _timer;

    bool _isPressed = false;
    double _pressedY = 0, _lastY = 0;
    double _speed = 0;
    double _travelled = 0; // since the press
    std::deque<double> _movements;
    bool _ignoresTap = false;

    bool _waitsForUnlock = false;
    bool _returns = false;
    int _returnDelay = 0;
    Answer<> _unlocked;
};
