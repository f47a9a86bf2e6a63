#include "data/event_record.h"

#include "foundation/preference_keys.h"
#include "net/link.h"

void Util::SendEvent(RequestSendEventInfo event) {
	event.userID = GetUserID();
	Link::Send(eServerAPIType::SendEventInfo, Serialize(event), {});
}
