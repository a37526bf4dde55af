/*
 * Calls generateSingletonClassesPointers before the constructor of a derived panel runs.
 */
#include "client/upgrade/KrUpgradeBasePanel.h"

KrUpgradeBasePanel::KrUpgradeBasePanel() { generateSingletonClassesPointers(); }
