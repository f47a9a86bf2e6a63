#include "net/link.h"

#include "engine/game.h"

Ref<Link>& Link::Current() {
	return Game::Current().Slot<Ref<Link>>();
}

bool Link::Send(eServerAPIType apiType, std::string jsonData, Reply reply, CallMark mark) {
	Link* link = Current().Get();
	return link && link->Call(apiType, std::move(jsonData), std::move(reply), mark);
}

LinkState& LinkState::Current() {
	return Game::Current().Slot<LinkState>();
}
