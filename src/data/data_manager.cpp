#include "data/data_manager.h"

void DataManager::ForceSaveData(bool, bool, bool) {}

void DataManager::RealForceSaveData() {}
