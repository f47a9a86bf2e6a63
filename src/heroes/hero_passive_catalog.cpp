// What the passives are called and say, from assets/hero_passives.json.
#include "heroes/hero_passive_catalog.h"

#include "engine/files.h"
#include "engine/folders.h"
#include "engine/log.h"
#include "foundation/locale.h"
#include "foundation/record.h"

#include <vector>

// One entry of the JSON file. The job is kept as text so that an unknown name can be reported for
// its entry alone instead of failing the whole catalog.
struct HeroPassiveEntryClass {
	std::string job;
	std::string unitId;
	std::string passive;
	std::string effect;
	std::string bossEffect;
	FIELDS(HeroPassiveEntryClass, KeysByName(), job, unitId, passive, effect, bossEffect)
};

struct HeroPassiveCatalogClass {
	std::vector<HeroPassiveEntryClass> heroes;
	FIELDS(HeroPassiveCatalogClass, KeysByName(), heroes)
};

std::map<eUnitJob, HeroPassiveDefinition> HeroPassives::ReadCatalog(std::string_view json) {
	std::map<eUnitJob, HeroPassiveDefinition> passives;
	HeroPassiveCatalogClass catalog;
	try {
		// JSON that cannot be parsed is logged and leaves the catalog empty, so the heroes then
		// simply have no passives.
		catalog = Util::Deserialize<HeroPassiveCatalogClass>(json).value_or(catalog);
	} catch (const JsonError& error) {
		Log::Error(std::string("the catalog of passives cannot be read: ") + error.what());
	}
	for (HeroPassiveEntryClass& entry : catalog.heroes) {
		const std::optional<eUnitJob> job = EnumValue<eUnitJob>(entry.job);
		// Max has a name in the enum too, but it marks the end of the jobs, so an entry for it is
		// refused.
		const bool known = job && *job < eUnitJob::Max;
		// The job is dereferenced only once it is known. For a repeated job emplace leaves the map
		// alone, so the first entry wins.
		if (!known ||
		    !passives.emplace(*job, HeroPassiveDefinition{entry.unitId, entry.passive, entry.effect, entry.bossEffect})
		         .second)
			Log::Error("the catalog of passives has an unknown or repeated job: " + entry.job);
	}
	return passives;
}

const HeroPassiveDefinition* HeroPassives::Get(eUnitJob job) {
	// Read once, at the first call, and not changed afterwards, so the pointers handed out stay
	// valid.
	static const std::map<eUnitJob, HeroPassiveDefinition> passives =
	    ReadCatalog(Files::Read(Folders::Assets() / "hero_passives.json").value_or(""));
	const auto found = passives.find(job);
	return found == passives.end() ? nullptr : &found->second;
}

std::string HeroPassiveDefinition::Name() const {
	// Translated at each call, not when the catalog is read, so the map holds the texts as they
	// stand in the file.
	return Locale::Text(passive);
}

std::string HeroPassiveDefinition::Description() const {
	return Locale::Text(effect);
}

std::string HeroPassiveDefinition::Boss() const {
	return Locale::Text(bossEffect);
}

std::string HeroPassives::Details(eUnitJob job) {
	const HeroPassiveDefinition* const passive = Get(job);
	return passive ? "[EAC66C]" + passive->Name() + "[-]\n" + passive->Description() + "\n\n" + passive->Boss()
	               : std::string();
}
