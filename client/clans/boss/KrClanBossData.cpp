/*
 * Reads a boss from the server's object and supplies what is needed to draw its mech. The
 * constructor copies the fields once; the two getters build a new object at each call, the
 * structure from the campaign's boss data and the colours from colorID.
 */
#include "client/clans/boss/KrClanBossData.h"

#include "client/campaign/CampaignSettings.h"
#include "client/game/KrDataManager.h"
#include "client/mech/KrMechStructure.h"
#include "client/mech/view/KrMechViewManualColors.h"

// The keys must match the server's object letter for letter, energyRegenration included. Where 1
// is given as a fallback, a missing field leaves damage unchanged and lets weapons follow their
// target.
KrClanBossData::KrClanBossData(const Value& serverObject)
    : ID(serverObject["mechID"].toText()), ticketsRequired(serverObject["tickets"].toUint()), hpMax(serverObject["HP"].toUint()),
      energy(serverObject["energy"].toInt()), energyRegeneration(serverObject["energyRegenration"].toInt()),
      heat(serverObject["heat"].toInt()), heatCooling(serverObject["heatCooling"].toInt()), resist1(serverObject["resist1"].toInt()),
      resist2(serverObject["resist2"].toInt()), resist3(serverObject["resist3"].toInt()),
      damageMultiplier(serverObject["damageMultiplier"].toReal(1)), destructionType(serverObject["destructionType"].toUint()),
      name(serverObject["name"].toText()), colorID(serverObject["colorID"].toUint()), level(serverObject["level"].toUint()),
      themeID(serverObject["themeID"].toUint()), battleAvatar(serverObject["battleAvatar"].toText()), xPos(serverObject["xPos"].toUint()),
      yPos(serverObject["yPos"].toUint()), allowWeaponFiringAngle(serverObject["allowWeaponFiringAngle"].toInt(1) != 0) {}

Ref<KrMechStructure> KrClanBossData::getMechStructure() const {
    // ID is the key into missionBossData, so the campaign settings have to be loaded before this
    // is called.
    return KrMechStructure::parseMechStructureFromObject(KrDataManager::gi()->campaignSettings->missionBossData[ID]);
}

Ref<KrMechViewManualColors> KrClanBossData::getMechViewManualColors() const {
    const auto colours = make<KrMechViewManualColors>();
    colours->setSpecificColorForAll(int32_t(colorID));
    return colours;
}
