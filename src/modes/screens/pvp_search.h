#pragma once

#include "engine/binding.h"
#include "engine/controls.h"
#include "engine/task.h"
#include "foundation/singleton.h"

#include <optional>
#include <vector>

struct GameFlow;
enum class ePvPType : int32_t;

// Covers the screen while an opponent is searched: faces roll by until one of them is his. Then the fight begins.
class PvPSearch : public SingletonMono_Destroyable<PvPSearch> {
public:
	static void Join(GameFlow& flow);

	void Made() override;
	void Search(ePvPType type);
	bool IsShow() const { return content->ActiveSelf(); }
	void DoHide() { content->SetActive(false); }
	// For pictures: as it looks meanwhile, or in the end.
	void ShowFaces(ePvPType type, bool found);

private:
	Task<> Run(ePvPType type);
	Task<> Roll(float seconds, std::string lastFace);
	void ShowOpponent();

	Ref<Node> content;
	Ref<Sprite> portrait;
	Ref<Node> reel;
	std::vector<Ref<Sprite>> faces;
	Ref<Label> title;
	Ref<Node> light;
	Ref<Label> nickname;
	Ref<Label> opponent;
	BIND(PvPSearch, content, portrait, reel, faces, title, light, nickname, opponent)

	std::optional<bool> answer;
	Task<> running;
};
