/*
 * Shows three groups of toggle buttons, for rarities, damage types and item types, and keeps them
 * in step with the selection data that the upgrade screen's mass selection holds. There is no copy
 * of the choices here: a click flips the button and writes its new state to that data, while
 * refreshAllState goes the other way and reads the data into the buttons. The number at the end of
 * a button's name, also kept as its id, ties a button to its choice. The upgrade screen and its
 * mass selection must exist before initialize runs, since that ends with a refresh.
 */
#include "client/kit/buttons/KrBasicSelectable.h"
#include "client/libraries/KrExternalAssetsManager.h"
#include "client/screens/KrScreensManager.h"
#include "client/screens/ScreenClass.h"
#include "client/upgrade/KrMassSelectionData.h"
#include "client/upgrade/KrScreenHangerUpgrade.h"
#include "client/upgrade/MassSelection.h"
#include "client/utils/ColourText.h"
#include "client/utils/TextUtils.h"

namespace {
constexpr double TEXT_UP = 2.5;

// An empty text leaves the button without a caption, and an empty colour leaves the caption in its
// default look.
struct Choice {
    std::string_view text, colour;
};
constexpr Choice RARITIES[]{{"general_common", ""}, {"general_rare", "0099FF"}, {"general_epic", "D777D2"}};
// Damage types count from 1, so the entry at index 0 belongs to button number 1.
constexpr Choice ELEMENTS[]{{"massSelect_physical", "FFCC00"}, {"massSelect_explosive", "FF3300"}, {"massSelect_electric", "0099FF"}};
}

/// The choices of a mass selection. The upgrade screen applies each change at once.
class KrScreenHangerUpgradeMassSelection final : public KrBaseScreen {
public:
    KrScreenHangerUpgradeMassSelection() {
        // Registered by name: whoever calls them uses these strings, so renaming a method must
        // leave the strings as they are.
        handler("moveMe", &KrScreenHangerUpgradeMassSelection::moveMe);
        handler("refreshAllState", &KrScreenHangerUpgradeMassSelection::refreshAllState);
    }

    void initialize() override {
        KrBaseScreen::initialize();
        setLanguageManagerScreenName("massSelect");
        updateTextAndFormat(child("txtRarityTitle"), getScreenText("rarity"));
        updateTextAndFormat(child("txtDamageTypeTitle"), getScreenText("element"));
        updateTextAndFormat(child("txtItemTypeTitle"), getScreenText("itemType"));
        for (int rarity = 0; rarity <= 2; ++rarity)
            setUp("btnRarity", rarity, RARITIES[rarity], &KrScreenHangerUpgradeMassSelection::rarityClicked);
        for (int element = 1; element <= 3; ++element)
            setUp("btnDamageType", element, ELEMENTS[element - 1], &KrScreenHangerUpgradeMassSelection::damageTypeClicked);
        // An item type has a picture in place of a caption, hence the empty choice and the content
        // set afterwards.
        for (int slot = 0; slot < int(KrMassSelectionData::ITEM_TYPES.size()); ++slot) {
            setUp("btnType", slot, {}, &KrScreenHangerUpgradeMassSelection::itemTypeClicked)
                .setContent(
                    externalAssetsM->getAsset("general", "itemKind_" + std::string(KrMassSelectionData::ITEM_TYPES.at(size_t(slot)))));
        }
        static_cast<KrBasicButton&>(child("btnSelectAllItemTypes")).on(HIT, this, &KrScreenHangerUpgradeMassSelection::selectAllClicked);
        static_cast<KrBasicButton&>(child("btnDeselectAllItemTypes"))
            .on(HIT, this, &KrScreenHangerUpgradeMassSelection::deselectAllClicked);
        // The choices may have been made earlier, so the buttons take their first state from the
        // data.
        refreshAllState();
    }

    void moveMe(double x, double y) { setPosition(x, y); }

    void refreshAllState() {
        const KrMassSelectionData& chosen = data();
        for (int rarity = 0; rarity <= 2; ++rarity) button("btnRarity", rarity).setSelected(chosen.getRarity(rarity));
        for (int element = 1; element <= 3; ++element) button("btnDamageType", element).setSelected(chosen.getDamageType(element));
        for (size_t slot = 0; slot < chosen.itemTypes.size(); ++slot)
            button("btnType", int(slot)).setSelected(chosen.getItemTypeByTypeSlot(slot));
    }

private:
    using Click = void (KrScreenHangerUpgradeMassSelection::*)(const Event&);

    // Looked up at each use and not stored, so the buttons follow the data object that the mass
    // selection holds at that moment.
    KrMassSelectionData& data() const {
        return *screensM->getScreen<KrScreenHangerUpgrade>(SCR_HANGER_UPGRADE)->massSelection->massSelectionData;
    }
    // The group "btnRarity" and the number 2 give the child "btnRarity2".
    KrBasicSelectable& button(const std::string& group, int number) { return child(group + std::to_string(number)); }

    KrBasicSelectable& setUp(const std::string& group, int number, const Choice& choice, Click click) {
        KrBasicSelectable& made = button(group, number);
        // toggle reads the number back from here with std::stoi, so the id must stay a plain
        // number.
        made.id = std::to_string(number);
        const std::string text = choice.text.empty() ? "" : getSpecificText(choice.text);
        if (choice.colour.empty())
            made.setText(text);
        else
            made.setText_withHTMLColoringForMobile(coloured(choice.colour, text));
        if (!text.empty() && TextUtils::hasDeepDots()) made.child("txtPlaceHolder").operator Clip&().moveBy(0, -TEXT_UP);
        made.on(HIT, this, click);
        return made;
    }

    /// Its number, and whether it is chosen from now on.
    static std::pair<int, bool> toggle(const Event& event) {
        // The current object of the event is the button on which setUp put the listener; with
        // another type the cast would throw.
        auto& button = dynamic_cast<KrBasicSelectable&>(*event.current);
        // The flip comes first, so the caller gets the new state: a click on the unselected
        // "btnRarity2" gives {2, true}, and rarity 2 is added.
        button.setSelected(!button.selected());
        return {std::stoi(button.id), button.selected()};
    }
    void rarityClicked(const Event& event) {
        const auto [rarity, isChosen] = toggle(event);
        isChosen ? data().addRarity(rarity) : data().removeRarity(rarity);
    }
    void damageTypeClicked(const Event& event) {
        const auto [element, isChosen] = toggle(event);
        isChosen ? data().addDamageType(element) : data().removeDamageType(element);
    }
    void itemTypeClicked(const Event& event) {
        const auto [slot, isChosen] = toggle(event);
        isChosen ? data().addItemType(size_t(slot)) : data().removeItemType(size_t(slot));
    }
    void selectAllClicked() {
        data().selectAllItemTypes();
        // No button was toggled on this path; only the data changed, so the buttons have to be
        // read from it again.
        refreshAllState();
    }
    void deselectAllClicked() {
        data().deselectAllItemTypes();
        refreshAllState();
    }
};

namespace {
const ScreenClass<KrScreenHangerUpgradeMassSelection> KR_SCREEN_HANGER_UPGRADE_MASS_SELECTION;
}
