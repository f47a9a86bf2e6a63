#pragma once

// Tells the player that the reward of an absence waits for the network.
struct OfflineNotice {
	static void Listen();
};
