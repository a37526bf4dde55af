#include "client/clans/MedalRow.h"

#include "client/items/ItemRarityResolver.h"
#include "client/libraries/KrExternalAssetsManager.h"
#include "client/utils/ColourText.h"
#include "client/utils/ImageUtils.h"
#include "runtime/display/Clip.h"
#include "runtime/display/PictureNode.h"

namespace {
constexpr double SIZE = 1.25, MARGIN = 15, FREE_LEFT = 15, SHARP = 2;

struct Worth {
    uint32_t weeks;
    std::string_view suffix;
};
constexpr Worth WORTHS[]{{10, "_10"}, {5, "_5"}, {3, "_3"}, {1, ""}};
}

std::vector<std::string> MedalRow::clipsOf(const Group& group) {
    std::vector<std::string> clips;
    for (const size_t place : {3, 2, 1}) {
        uint32_t left = group.weeks.places[place];
        for (const auto& [weeks, suffix] : WORTHS)
            for (; left >= weeks; left -= weeks) clips.push_back(std::string(group.kind) + std::to_string(place) + std::string(suffix));
    }
    return clips;
}

void MedalRow::show(Container& holder, const Node& sizer, const std::vector<Group>& groups) {
    removeMe();
    std::vector<Ref<Clip>> medals;
    double right = sizer.x() + sizer.width();
    for (const Group& group : groups) {
        std::optional<double> x;
        for (const std::string& name : clipsOf(group)) {
            const auto medal = KrExternalAssetsManager::gi()->getAsset("general", name);
            medal->setScale(SIZE);
            if (medals.size() % 2 == 1) medal->stopAt("long"); // so that neighbours don't hide each other
            if (!x) x = right + medal->width() / 2;
            *x -= medal->width() - group.overlap;
            medal->setPosition(*x, sizer.y());
            medals.push_back(medal);
        }
        if (x) right = *x - medals.back()->width();
    }
    if (medals.empty()) return;

    const double missing = sizer.x() + FREE_LEFT - medals.back()->x();
    std::vector<Node*> drawn;
    for (size_t i = 0; i < medals.size(); ++i) {
        if (missing > 0 && medals.size() > 1) medals[i]->moveBy(missing / double(medals.size() - 1) * double(i), 0);
        _lowerEnds.push_back({medals[i]->x(), medals[i]->y() + medals[i]->height()});
        drawn.push_back(medals[i].get());
    }
    _picture = ImageUtils::replaceByPicture(drawn, MARGIN, MARGIN, SHARP);
    holder.addChild(_picture);
}

void MedalRow::removeMe() {
    if (const auto picture = std::exchange(_picture, nullptr)) picture->removeFromParent();
    _lowerEnds.clear();
}

std::string weeklyWinsText(std::string_view whose, const std::map<uint32_t, ClanMarks::Medals>& winners, uint32_t id) {
    constexpr std::array<std::string_view, 4> PLACES{"", "First place: ", "Second place: ", "Third place: "};
    const auto found = winners.find(id);
    std::string lines;
    for (size_t place = 1; found != winners.end() && place < PLACES.size(); ++place)
        if (const uint32_t weeks = found->second.places[place])
            lines += "<BR>   " + std::string(PLACES[place]) + coloured(ItemRarityResolver::COLOR_LEGENDARY_ITEM, std::to_string(weeks));
    return lines.empty() ? "" : std::string(whose) + " weekly wins:" + lines;
}
