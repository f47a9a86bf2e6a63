#pragma once

#include "data/event_record.h"
#include "engine/component.h"
#include "foundation/singleton.h"

#include <deque>
#include <string>

struct GameFlow;

// What other players have achieved, for the line of news: asked for every 30 s, and told one every 5 s.
class EventManager : public SingletonMono_Destroyable<EventManager> {
public:
	static void Join(GameFlow& flow);
	// Empty for what nobody needs to hear, or this client does not know.
	static std::string GetText(const EventInfoClass& event);

	void FixedStep() override;

private:
	static bool CanTell();
	void Take(const EventDataClass* reply);
	void ShowUserEvent();

	float sumTime = 0;                 // since the last request
	float sumTimeForShowEventTime = 0; // since the last news
	std::deque<int32_t> received;      // the numbers of the last events
	std::deque<EventInfoClass> userEventList;
};
