/*
 * Writes a player's dungeon records out as text, one serialized record for each entry of
 * eDungeonType, as a habit registered under the name Dungeons.
 */
#include "data/habit.h"
#include "data/user_data.h"
#include "modes/dungeon_data.h"

namespace {

class DungeonHabit : public Habit {
public:
	std::string Describe(const UserData& player) const override {
		std::string text;
		for (const EnumNames::Entry& type : NamesOf(eDungeonType()).Entries())
			text += Util::Serialize<DungeonInfoClass>(player.Get<DungeonData>().GetDungeon(eDungeonType(type.value))) +
			        '\n';
		return text;
	}
};

const bool dungeons = Habit::Add<DungeonHabit>("Dungeons", 80);

} // namespace
