#pragma once

#include "client/campaign/map/WorldMapSubject.h"

class KrWorldMapLockedChapterMessage;

/// The places on the map as they are seen: nodes with their numbers and stars, made when they first come near the view.
class WorldNodes final : public WorldMapSubject {
public:
    explicit WorldNodes(KrScreenMissionWorldMap& screen);
    ~WorldNodes() override;

    void refreshMapObjects(); ///< of those in view
    Ref<Node> nodeAt(int32_t slot) const { return _mapObjects[slot]; }
    void replaceByNothing(int32_t slot); ///< a box that has been opened
    void removeAll();

    // The last mission that can be played stands out.
    void showMissionRollOverMarker(int32_t slot);
    void hideMissionRollOverMarker();
    void resizingMapObjectsHandler(); ///< every tick
    void outline(int32_t slot);       ///< the mission whose panel is open; -1 for none

    void doNewStarAnimation(); ///< of the mission that has just been completed
    bool hasStars(int32_t slot) const { return bool(_missionStars[slot]); }

    // Chapters that open later say when.
    void initLockedChapterMessages();
    void removeLockedChapterMessages();

private:
    void refreshNode(int32_t slot, const KrWorldMapLocationData& place, bool isShown);
    void refreshMissionNumberView(int32_t slot, const KrWorldMapLocationData& place, bool isShown);
    void refreshMissionStarsView(int32_t slot, const KrWorldMapLocationData& place, bool isShown);
    Ref<Node> makeNode(int32_t slot, const KrWorldMapLocationData& place) const;
    std::string missionPicture(int32_t slot, const KrWorldMapLocationData& place) const;
    Ref<Container> makeStars(int32_t slot, const KrWorldMapLocationData& place) const;
    double starsRaisedBy(int32_t slot, const KrWorldMapLocationData& place) const;
    void chapterUnlocked();

    SparseList<Ref<Node>> _mapObjects; // by slot, as the next two
    SparseList<Ref<Container>> _missionNumbers, _missionStars;
    int32_t _currentMouseOverMissionSlot = -1, _outlinedSlot = -1;
    std::vector<int32_t> _shrinkingSlots;
    std::vector<Ref<KrWorldMapLockedChapterMessage>> _lockedChapters;
};
