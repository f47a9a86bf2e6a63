/*
 * Sends an event under the player's own ID, replacing any given.
 */
#include "data/event_record.h"

#include "foundation/preference_keys.h"
#include "net/requests.h"

void Util::SendEvent(RequestSendEventInfo event) {
	event.userID = GetUserID();
	Requests::Send(event);
}
