#pragma once

#include "data/asset_record.h"
#include "foundation/time.h"

#include <cstdint>
#include <string>
#include <vector>

struct Request;

// Mails from the server to players. Their titles are texts that the game translates.
struct Prize {
	eAssetType type{};
	int64_t amount = 0;
};
void SendMail(const Request& request, int32_t player, const std::string& title, DateTime date,
              const std::vector<Prize>& prizes, int64_t madeBy = 0);
