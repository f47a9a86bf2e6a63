/*
 * Gives callers typed ways to open the ticket and artifact exploration windows.
 */
#pragma once

#include "engine/ref.h"
#include "ui/doors/door.h"

enum class eTicketType : int32_t;
class UserArtifactMapInfo;

DOOR(PurchaseTicket, void(eTicketType))
DOOR(TicketAlram, void(eTicketType))
DOOR(ArtifactExplore, void(Ref<UserArtifactMapInfo>))
