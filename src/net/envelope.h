#pragma once

#include "engine/http.h"
#include "net/api.h"

#include <cstdint>
#include <string>

// Requests leave as one packed JSON object: fields that say who asks for what, and the data. Most go to the game server
// with all fields; the start and errors have places and forms of their own.
namespace Util {

HttpRequest PackRequest(eServerAPIType apiType, int64_t number, const std::string& jsonData);

// How far the client counts on from one request to the next. By it the server knows whether the answer arrived, and
// hands out lost goods again.
inline constexpr int64_t stepAfterAnswer = 10'000, stepAfterLoss = 1;

// Whether the request tells the game server the account and with it the number.
bool IsNumbered(eServerAPIType apiType);

} // namespace Util
