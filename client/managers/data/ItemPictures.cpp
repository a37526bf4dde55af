#include "client/managers/data/ItemPictures.h"

#include "client/managers/KrLanguageManager.h"
#include "client/managers/data/KrDataManager.h"
#include "runtime/display/Clip.h"

Ref<Clip> ItemPictures::getLanguageIcon(uint32_t languageID) {
    return getLocalGraphicIcon(KrLanguageManager::getFlagIconNameByLanguageID(languageID ? languageID : dataM->languageID));
}

Ref<Clip> ItemPictures::getLocalGraphicIcon(std::string_view grp) { return makeClip(grp); }
