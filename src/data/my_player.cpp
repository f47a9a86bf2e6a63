/*
 * Reads `userData` at each call, so it must be set by then.
 */
#include "data/my_player.h"

#include "data/data_manager.h"

UserData& MyPlayer() {
	return *DataManager::Instance().userData;
}
