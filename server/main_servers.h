#pragma once

#include <cstdint>
#include <span>

// The main servers that players can choose.
std::span<const int32_t> MainServers();
bool IsMainServer(int64_t number);
