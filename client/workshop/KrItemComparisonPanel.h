#pragma once

#include "client/common/KrBaseClass.h"

class KrItemData;

/// Two owned items of the same type side by side: what each has, and what changes from the left one to the right one. The workshop shows it
/// while an item is dragged over another.
class KrItemComparisonPanel final : public KrBaseClass {
public:
    static constexpr int32_t LEVEL_WITH_WEIGHT = 15; ///< of the player: before, weight doesn't matter to him

    KrItemComparisonPanel();
    ~KrItemComparisonPanel() override;

    /// Answers whether it shows this pair now. Items that can't be compared change nothing. The holder stays the last one given.
    bool refreshScreen(uint32_t leftPlayerItemID, uint32_t rightPlayerItemID, bool ignoreWeight, Container* holder = nullptr);
    bool changeLeftPlayerItemIDOnly(uint32_t playerItemID) { return refreshScreen(playerItemID, _rightPlayerItemID, _lastIgnoreWeight); }
    double getScreenHeight() const { return 75 + ROW_Y_JUMP * _totalAttributes; }
    uint32_t getRightPlayerItemID() const { return _rightPlayerItemID; }
    void removeMe();

private:
    static constexpr int ROW_Y_JUMP = 25, MAX_ROWS = 15;
    struct Attribute;
    static std::vector<Attribute> attributesOf(const KrItemData& left, const KrItemData& right, bool ignoreWeight);
    void add(const Attribute& attribute);
    TextField& stat(char column, int row) { return child("txtStat" + std::string(1, column) + std::to_string(row)); }
    void addTile(uint32_t playerItemID, const Node& sizer);
    Ref<Clip> icon(const std::string& name);

    Container& mcIconsHolder = child("mcIconsHolder");
    Clip& mcBackground = child("mcBackground"); // a frame for each number of rows
    Node &mcSizer_item1 = child("mcSizer_item1"), &mcSizer_item2 = child("mcSizer_item2"), &mcSizer_icon = child("mcSizer_icon");

    uint32_t _leftPlayerItemID = 0, _rightPlayerItemID = 0; // 0 while it isn't shown
    int _totalAttributes = 0;
    Weak<Container> _lastHolder; // it holds this panel
    bool _lastIgnoreWeight = false;
    std::map<std::string, std::vector<Ref<Clip>>> _icons; // fetched once
};
