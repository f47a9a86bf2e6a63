/*
 * Plays sound effects and background music at the volumes of the game options. Effects must be
 * loaded before they can be heard: Play only queues a loaded one, and FixedStep starts what is
 * queued. Music has a single source; a named track loops, while an empty name takes the next place
 * of a rotation that goes on by a timed call. Loading runs in coroutines, so a later request or a
 * stop has to end the load that is still under way.
 */
#include "ui/sound_manager.h"

#include "data/game_flow.h"
#include "engine/art.h"
#include "engine/assets.h"
#include "engine/input.h"
#include "foundation/game_option.h"
#include "foundation/game_state.h"
#include "foundation/system_popup.h"
#include "ui/message_box_manager.h"
#include "ui/toast.h"
#include "ui/tool_tip.h"
#include "ui/vibration_manager.h"

#include <algorithm>
#include <string_view>
#include <utility>

namespace {

constexpr size_t maxPlaySound = 2;  // how often one sound can be heard at once
constexpr float shortestTrack = 30; // seconds: a track that does not exist must not bring the next one at once

constexpr std::string_view results[] = {"MUSIC_EFFECT_Orchestral_Battle_Negative_stereo",
                                        "MUSIC_EFFECT_Orchestral_Battle_Neutral_stereo"};

constexpr std::string_view sounds[] = {
    "gold",
    "dragonfire",
    "sword-ring",
    "ShieldHit",
    "laser1",
    "laser",
    "lightning_impact",
    "electric shock",
    "axe",
    "bite-small",
    "bite",
    "bow-miss",
    "bow-puny-fire-miss",
    "bow-puny-fire",
    "bow-puny-miss",
    "bow-puny",
    "bow",
    "claws",
    "club",
    "crossbow-fire-miss",
    "crossbow-fire",
    "crossbow-miss",
    "crossbow",
    "dagger-swish",
    "dart",
    "dragonstick-miss",
    "explosion",
    "fire",
    "fist",
    "flail-miss",
    "flail",
    "flame-big-miss",
    "flame-big",
    "groan",
    "gunshot",
    "hatchet-miss",
    "hatchet",
    "hiss-big",
    "knife",
    "lightning-miss",
    "lightning",
    "mace",
    "magic-dark-big-miss",
    "magic-dark-big",
    "magic-dark-miss",
    "magic-dark",
    "magic-faeriefire-miss",
    "magic-faeriefire",
    "magic-holy-1",
    "magic-holy-2",
    "magic-holy-3",
    "magic-holy-4",
    "magic-holy-miss-1",
    "magic-holy-miss-2",
    "magic-holy-miss-3",
    "magic-holy-miss-4",
    "magic-missile-1-miss",
    "magic-missile-1",
    "magic-missile-2-miss",
    "magic-missile-2",
    "magic-missile-3-miss",
    "magic-missile-3",
    "magic-thorns-1",
    "magic-thorns-2",
    "magic-thorns-miss-1",
    "magic-thorns-miss-2",
    "magicmissile",
    "melee-fire",
    "miss-1",
    "miss-2",
    "miss-3",
    "net",
    "petrified",
    "pincers",
    "poison",
    "rumble",
    "sling-big-miss",
    "sling-big",
    "sling-miss",
    "sling",
    "spear-skill",
    "spear",
    "staff",
    "sword-1",
    "tail",
    "throw-1",
    "throw-2",
    "throw-3",
    "throw-4",
    "throwing-knife-miss",
    "throwing-knife",
    "thunderstick-miss",
    "torch-miss",
    "torch",
    "ugg",
    "S_spell01",
    "S_fullsight",
    "S_divine",
    "S_spell03",
    "S_claydrain",
    "S_extreme_side",
    "Arrow Impact wood 1",
    "Arrow Impact wood 2",
    "Arrow Impact wood 3",
    "Arrow Impact wood 4",
    "Arrow Impact wood 5",
    "SFX_SlashCircle_Generic",
    "Shot 1 (end)",
    "Shot 2",
    "Shot 3",
    "Sword 1",
    "Sword 2",
    "Sword 3",
    "sfx04",
    "Fire Spell - Shoot 6",
    "Fire Spell - Shoot 10",
    "Fire Spell - Shoot 1",
    "Ice Spell - Shoot 8",
    "Shadow Spell - Shoot 4",
    "Fairytale Spell - Shoot 9",
    "Shadow Spell - Shoot 2",
    "Ice Spell - Cast 2",
    "Shadow Spell - Cast 2",
    "Fairytale Spell - Cast 1",
    "Buff 40",
    "F_Ball_rock",
    "Dark hit",
    "Tiny_Weapon_Whoosh",
    "Fire_Swoosh_02",
    "Fire_Swoosh_03",
    "Fire_Swoosh_04",
    "Sword_Metal_Sound_03",
    "Katana_Whoosh_01",
    "Katana_Whoosh_02",
    "Katana_Whoosh_03",
    "Nature Spell - Cast 6",
    "Water Spell - Shoot 3",
    "Big_Whoosh_04",
    "DeBuff - Simple 2",
    "DeBuff - Simple 1",
    "DeBuff - Simple 4",
    "Nature Spell - Cast 1",
    "Low_Quick_Whoosh_01",
    "Fire Spell - Shoot 4",
    "Fantasy_Game_Crafting_Inventory_Material_Stone_Touch_7_Magic_Break",
    "Fantasy_Game_Crafting_Magic_Buff_1",
    "Fantasy_Game_Crafting_Metal_Trap",
    "Fantasy_Game_Item_Crafting_Axe_B",
    "Fantasy_Game_Item_Crafting_Crystal_Bow_A",
    "Fantasy_Game_Item_Crafting_Crystal_Bow_B",
    "Fantasy_Game_Item_Crafting_Magic_Armor",
    "Fantasy_Game_UI_Arcane_Confirm",
    "Fantasy_Game_UI_Earth_Confirm",
    "Fantasy_Game_UI_Fire_Confirm",
    "Fantasy_Game_UI_Metal_Armory_Tab_1_Wet",
    "Fantasy_Game_Attack_Magic_Arrow_A",
    "Fantasy_Game_Attack_Skill_Target_Weakness",
    "Fantasy_Game_Magic_Ice_Instant_Cast_Spell_A",
    "Fantasy_Game_Magic_Organic_Poof_Buff_Hit_2",
    "Fantasy_Game_Magic_Organic_Poof_Buff_Hit_6",
    "Fantasy_Game_Magic_Earth_Instant_Cast_Spell_A",
    "Fantasy_Game_Magic_Fire_Instant_Cast_Spell_A",
    "Fantasy_Game_Magic_Water_Bolt_1",
    "BUTTON_Clean_with_Tail_mono",
    "Fantasy_Game_Magic_Light Magic_5_Blast_Holy_Priest_Spell",
    "Fantasy_Game_Attack_Blade_Draw_1",
    "Fantasy_Game_Attack_Cloth_Armor_Hit_B",
    "Fantasy_Game_Attack_Skill_Knife_Throw_A",
    "Fantasy_Game_Attack_Skill_Knife_Throw_B",
    "Fantasy_Game_Crafting_Select_Gem",
    "Fantasy_Game_Crafting_Inventory_Material_Pick_Up_2",
    "Fantasy_Game_UI_Magic_Confirm_A",
    "Fantasy_Game_Crafting_Inventory_Material_Stone_Touch_3",
    "Fantasy_Game_UI_Lightning_Confirm",
    "Fantasy_Game_Magic_Shadow_Instant_Cast_Spell_B",
    "Fantasy_Game_Magic_Shadow_Instant_Cast_Spell_C",
};

// The rotation begins with nine of these, whichever chance picks, and ends with the others.
constexpr std::string_view anyTracks[] = {"rpg_08_loop",   "sport_03_loop", "sport_04_loop",  "rpg_15_loop",
                                          "rpg_02_loop",   "rpg_01_loop",   "anime_03_loop",  "anime_05_loop",
                                          "anime_02_loop", "anime_09_loop", "casual_05_loop", "casual_06_loop",
                                          "sport_01_loop"};
// Nine places of chance and the six last tracks make a rotation of 15 places, numbered 0 to 14.
constexpr int32_t countOfAnyTracks = 9;
constexpr std::string_view lastTracks[] = {"gwendolyn",         "ruins",         "the_longest_night", "new_thingy_edit",
                                           "6_East_Meets_West", "Merry_Monsters"};

// The switch wins: when it is off the result is 0, even for a given volume. A negative volume asks
// for the value of the slider.
float VolumeOf(eOptionType onOff, eOptionType slider, float volume) {
	if (GameOption::GetOptionValue(onOff) == 0)
		return 0;
	return volume < 0 ? GameOption::GetOptionSliderValue(slider) : volume;
}

} // namespace

void SoundManager::Join(GameFlow& flow) {
	// Stopping first sets the rotation back to its beginning, so the first stage starts with place
	// 0.
	flow.firstStage.Fill("Music", [] {
		Instance().StopBGM();
		Instance().PlayBGM();
	});
}

// Its value is not needed; initialising it is what adds Join to the game flow.
static const bool joins = GameFlow::Add("SoundManager", &SoundManager::Join);

void SoundManager::Made() {
	Game::Current().input.buttonUsed.Connect(this, &SoundManager::PlayButtonClick);
	bgm.music = true;
}

// Only the button click is loaded here, at full volume; the long lists wait for SetSoundList.
void SoundManager::Init() {
	SetBGMVolume();
	SetEffectVolume();
	AddEffectSound("Button Click", 1);
}

// -- sounds

void SoundManager::SetSoundList() {
	for (const std::string_view name : results)
		AddEffectSound(std::string(name), 1);
	// These play at half the effect volume, the results above at the whole of it.
	for (const std::string_view name : sounds)
		AddEffectSound(std::string(name), 0.5f);
}

// The name is taken by value because the coroutine still needs it after the wait, when the string
// of the caller may be gone.
Task<> SoundManager::AddEffectSound(std::string name, float volumeFactor) {
	const std::shared_ptr<const AssetLoad> load = Assets::Load(name);
	co_await Until([&] { return load->done; });
	// Looked up after the wait, since another load of the same name may have finished in the
	// meantime. A sound that is not playable gets no entry, and Play then passes over it.
	if (effects.contains(name) || Check(name) != Sounds::State::Playable)
		co_return;
	Effect& effect = effects[name];
	effect.name = name;
	// One source for each time the sound may be heard at once; FixedStep relies on there being at
	// least one.
	effect.sources.resize(maxPlaySound);
	effect.volumeFactor = volumeFactor;
}

// A file that cannot be read means that the device is full or damaged, which the player has to know.
Sounds::State SoundManager::Check(const std::string& name) {
	// Damaged brings a popup and Silent a line in the log. The callers decide for themselves what
	// to do with the state.
	const Sounds::State state = Sounds::StateOf(name);
	if (state == Sounds::State::Damaged)
		Util::ShowResourceLoadError(false);
	else if (state == Sounds::State::Silent)
		TellSilence(name);
	return state;
}

// The sounds are packages of their own, which need not be installed. That is worth one line for all of them.
void SoundManager::TellSilence(const std::string& name) {
	const bool known = Art::Current().Sound(name) != nullptr;
	// Known sounds share one entry in `silent`, so only the first of them is logged. An unknown
	// name is entered as itself and logged once.
	if (silent.insert(known ? std::string() : name).second)
		Log::Info(known ? "Sounds that are not installed stay silent, such as " + name : "There is no sound " + name);
}

void SoundManager::Play(const std::string& name) {
	SoundManager& manager = Instance();
	const auto found = manager.effects.find(name);
	// A sound asked for several times between two steps is queued once, since `queued` stays true
	// until FixedStep. The queue holds pointers into `effects`, so an entry must neither move nor
	// go away before then.
	if (found != manager.effects.end() && !std::exchange(found->second.queued, true))
		manager.queue.push_back(&found->second);
}

void SoundManager::PlayButtonClick() {
	Play("Button Click");
	VibrationManager::Instance().Vibrate();
	// The click and the vibration come at any time, but the tip and the toast are touched only
	// once the game state is ready.
	if (!GameState::Current().inited)
		return;
	ToolTip::Instance().DoHide();
	Toast::Instance().DoHide();
}

void SoundManager::FixedStep() {
	for (Effect* const effect : queue) {
		// Cleared as the sound starts, so that it can be queued again for the next step.
		effect->queued = false;
		SoundSource& source = effect->sources[effect->next];
		// The sources take turns: with two of them `next` goes 0, 1, 0, so a third play uses the
		// first source again, even if that one is still sounding.
		effect->next = (effect->next + 1) % effect->sources.size();
		// Worked out at each start: an effect volume of 0.8 and a factor of 0.5 give 0.4. A
		// changed option is therefore heard from the next play on.
		source.volume = effectVolume * effect->volumeFactor;
		source.Play(effect->name);
	}
	queue.clear();
}

void SoundManager::SetEffectVolume(float volume) {
	effectVolume = VolumeOf(eOptionType::EffectSoundOnOff, eOptionType::EffectSoundVolume, volume);
}

// -- music

void SoundManager::SetBGMVolume(float volume) {
	bgm.volume = VolumeOf(eOptionType::BackgroundSoundOnOff, eOptionType::BackgroundSoundVolume, volume);
}

// With the music switched off nothing changes unless `force` is set: neither the current track nor
// the place in the rotation.
void SoundManager::PlayBGM(const std::string& trackKey, bool force) {
	if (!force && GameOption::GetOptionValue(eOptionType::BackgroundSoundOnOff) == 0)
		return;
	// The last one asked for is played, however long the others take to load.
	loadingTrack.Stop();
	// Empty while the rotation plays; the `track` further down is a local variable that hides this
	// member.
	track = trackKey;
	if (!trackKey.empty()) {
		loadingTrack = SetBGM(trackKey, true);
		return;
	}
	const int32_t place = currentPlayBGMIndex;
	// Moved on before the track has loaded, so a failed load does not bring the same place again.
	// After 14 comes 0.
	currentPlayBGMIndex = (place + 1) % (countOfAnyTracks + int32_t(std::size(lastTracks)));
	// Places 0 to 8 each pick by chance, so a track can come twice. From 9 on the order is fixed:
	// place 10 gives lastTracks[1], "ruins".
	const std::string_view track = place < countOfAnyTracks
	                                   ? anyTracks[Game::Current().random.Range(0, int(std::size(anyTracks)))]
	                                   : lastTracks[place - countOfAnyTracks];
	loadingTrack = SetBGM(std::string(track), false);
}

Task<> SoundManager::SetBGM(std::string trackKey, bool loop) {
	const std::shared_ptr<const AssetLoad> load = Assets::Load(trackKey);
	co_await Until([&] { return load->done; });
	// Leaving here keeps the music and the timed call of the track before. A silent track goes on
	// instead, so that the rotation still gets its next call.
	if (Check(trackKey) == Sounds::State::Damaged)
		co_return;
	// Drops the timed call of the track before, which would otherwise break into this one.
	CancelAll(this);
	// The switch is not asked here, so a forced track plays at the volume of the slider even when
	// music is off.
	bgm.volume = GameOption::GetOptionSliderValue(eOptionType::BackgroundSoundVolume);
	bgm.loop = loop;
	bgm.Play(trackKey);
	// Only the rotation needs a call for what follows. A track of 95 seconds waits 95, one of 12
	// waits 30.
	if (!loop)
		Call(this, std::max(bgm.Length(), shortestTrack), &SoundManager::PlayBGMusic);
}

void SoundManager::StopBGM() {
	// A track that is still loading would otherwise start after the stop.
	loadingTrack.Stop();
	track.clear();
	// Without this the timed call of the rotation would start music again.
	CancelAll(this);
	currentPlayBGMIndex = 0;
	bgm.Stop();
}
