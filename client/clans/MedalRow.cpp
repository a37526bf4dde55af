/*
 * Turns counts of won weeks into a row of medals drawn as one picture, lets sparks fly from given
 * points, and puts the same counts into words. show() takes the clip names from clipsOf(), lays
 * the medals out leftwards from the sizer's right edge and keeps their lower ends for lowerEnds().
 * MedalSparks works on such a list of points: step() may add a spark, then shrinks those in flight
 * until they go. The text functions read the winners' map on their own and treat an unknown id as
 * one without medals.
 */
#include "client/clans/MedalRow.h"

#include "client/items/ItemRarityResolver.h"
#include "client/libraries/KrExternalAssetsManager.h"
#include "client/texts/KrLanguageManager.h"
#include "client/texts/TextChanges.h"
#include "client/utils/ColourText.h"
#include "client/utils/ImageUtils.h"
#include "runtime/base/Chance.h"
#include "runtime/display/PictureNode.h"

namespace {
constexpr double SIZE = 1.25, MARGIN = 15, FREE_LEFT = 15, SHARP = 2;
constexpr double SPARK_SIZE = 1.3, SPARK_LOSS = 0.075, SPARK_SPREAD = 8;

struct Worth {
    uint32_t weeks;
    std::string_view suffix;
};
// Must run from the greatest to the least: clipsOf() takes as many of each as fit before it goes
// on, and the 1 at the end uses up the rest. 9 weeks become 5 + 3 + 1, or 3 + 3 + 3 if mostWeeks
// is 3.
constexpr Worth WORTHS[]{{10, "_10"}, {5, "_5"}, {3, "_3"}, {1, ""}};
}

std::vector<std::string> MedalRow::clipsOf(const Group& group) {
    std::vector<std::string> clips;
    for (const size_t place : {3, 2, 1}) {
        uint32_t left = group.weeks.places[place];
        for (const auto& [weeks, suffix] : WORTHS)
            for (; left >= weeks && weeks <= group.mostWeeks; left -= weeks)
                clips.push_back(std::string(group.kind) + std::to_string(place) + std::string(suffix));
    }
    return clips;
}

void MedalRow::show(Container& holder, const Node& sizer, const std::vector<Group>& groups, size_t medalsAbove) {
    removeMe();
    std::vector<Ref<Clip>> medals;
    double right = sizer.x() + sizer.width();
    for (const Group& group : groups) {
        std::optional<double> x;
        for (const std::string& name : clipsOf(group)) {
            const auto medal = KrExternalAssetsManager::gi()->getAsset("general", name);
            medal->setScale(SIZE);
            if ((medalsAbove + medals.size()) % 2 == 1) medal->stopAt("long"); // so that neighbours don't hide each other
            // Starts half a width too far right, since the step below is taken for the first
            // medal, too. With right = 200, width 40 and overlap 10 the medals stand at 190 and
            // 160, and the next group starts from 160 - 40 = 120.
            if (!x) x = right + medal->width() / 2;
            *x -= medal->width() - group.overlap;
            medal->setPosition(*x, sizer.y());
            medals.push_back(medal);
        }
        if (x) right = *x - medals.back()->width();
    }
    if (medals.empty()) return;

    // How far the last medal hangs too far left. The first one stays and the others move by
    // growing shares: with 5 medals and 20 missing by 0, 5, 10, 15 and 20.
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

void MedalSparks::step(Container& holder, const std::vector<Point>& medals) {
    if (!medals.empty()) strike(holder, medals);
    // Runs without medals as well, so that sparks in flight still burn out. From 1.3 a spark
    // shrinks 17 times by 0.075 and goes in the 18th step, before its scale could turn negative.
    std::erase_if(_sparks, [](const Ref<Clip>& spark) {
        if (spark->scaleX() > SPARK_LOSS) {
            spark->setScale(spark->scaleX() - SPARK_LOSS);
            return false;
        }
        spark->removeFromParent();
        return true;
    });
}

void MedalSparks::strike(Container& holder, const std::vector<Point>& medals) {
    constexpr int FEWEST_TICKS = 5, MOST_TICKS = 22;
    const auto count = int(medals.size());
    // One medal sparks in 1 of 22 ticks, ten in 1 of 13, and from 18 on it stays at 1 of 5.
    if (chance(std::max(MOST_TICKS - (count - 1), FEWEST_TICKS)) != 0) return;
    const Point medal = medals[size_t(chance(count))];
    const auto scatter = [] { return (2 * chance() - 1) * SPARK_SPREAD; };
    const auto spark = KrExternalAssetsManager::gi()->getAsset("general", "Grp_itemBoxSpark", 0, 0, true);
    spark->setScale(SPARK_SIZE);
    spark->setPosition(medal.x + scatter(), medal.y + scatter());
    holder.addChild(spark);
    _sparks.push_back(spark);
}

void MedalSparks::removeMe() {
    for (const auto& spark : std::exchange(_sparks, {})) spark->removeFromParent();
}

ClanMarks::Medals medalsOf(const std::map<uint32_t, ClanMarks::Medals>& winners, uint32_t id) {
    const auto found = winners.find(id);
    return found != winners.end() ? found->second : ClanMarks::Medals();
}

std::string weeklyWinsText(std::string_view whose, const std::map<uint32_t, ClanMarks::Medals>& winners, uint32_t id) {
    const KrLanguageManager& texts = *KrLanguageManager::gi();
    const auto weeks = medalsOf(winners, id).places;
    std::string lines;
    // Places count from 1, so entry 0 is passed over.
    for (size_t place = 1; place < weeks.size(); ++place) {
        if (weeks[place] == 0) continue;
        const std::string number = coloured(ItemRarityResolver::COLOR_LEGENDARY_ITEM, std::to_string(weeks[place]));
        lines += "<BR>   " + TextChanges::replaceStringInText(texts.getText("medals_place" + std::to_string(place)), "%WEEKS%", number);
    }
    return lines.empty() ? "" : texts.getText("medals_winsOf" + std::string(whose)) + lines;
}
