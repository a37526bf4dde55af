/*
 * Draws a player's war team on three pictures, taking the mechs from the wars manager.
 */
#include "client/clans/war/WarTeam.h"

#include "client/clans/war/KrClanWarsManager.h"
#include "client/game/KrDataManager.h"
#include "client/mech/view/KrMechViewManualColors.h"

void showWarTeam(const WarTeamThumbs& thumbs, uint32_t playerID, std::string_view alignment) {
    const auto team = KrDataManager::gi()->clanWarsM->getTeam(playerID, alignment);
    for (size_t i = 0; i < thumbs.size(); ++i) {
        // A team may have fewer mechs than there are pictures: with two, the third is drawn with
        // an empty one, which replaces whatever it showed before.
        Ref<KrMechStructure> mech = i < team.size() ? team[i] : nullptr;
        const auto colours = make<KrMechViewManualColors>();
        if (mech)
            colours->setByMechStructure(*mech);
        else
            mech = make<KrMechStructure>(KrMechStructure::ITEM_TYPE_ITEM_ID); // an empty place
        constexpr bool ENLARGED = false, HIDE_AMOUNT = true;
        thumbs.at(i)->initialize_mechView({mech}, colours, 1, KrClanWarsManager::themeID, ENLARGED, HIDE_AMOUNT);
    }
}
