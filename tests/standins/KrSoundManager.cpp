/*
 * Keeps silent: sounds asked for are dropped, and frames pass without work.
 */
#include "client/managers/KrSoundManager.h"

struct KrSoundManager::Playing {};
KrSoundManager::KrSoundManager() = default;
KrSoundManager::~KrSoundManager() = default;
void KrSoundManager::onEnterFrameTrigger() {}
void KrSoundManager::createSound(std::string_view, double) {}
