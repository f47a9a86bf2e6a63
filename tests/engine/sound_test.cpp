/*
 * Plays a sound by the game's clock alone. An unknown name leaves the source silent, a sound ends
 * once its length has passed, and a looping one goes on until Stop.
 */
#include "engine/art.h"
#include "engine/game.h"
#include "engine/sound.h"

#include <gtest/gtest.h>

TEST(SoundTest, PlaysAndEndsByTheClockWithoutADevice) {
	Game game;
	SoundSource source;
	source.Play("no such sound");
	EXPECT_FALSE(source.IsPlaying());

	source.Play("Button Click");
	ASSERT_TRUE(source.IsPlaying()) << "the art list has no Button Click";
	EXPECT_GT(source.Length(), 0.01f);
	game.Step(source.Length() / 2);
	EXPECT_TRUE(source.IsPlaying());
	game.Step(source.Length());
	EXPECT_FALSE(source.IsPlaying());

	source.loop = true;
	source.Play("Button Click");
	// Three and a half lengths: Position must start again with each round.
	game.Run(source.Length() * 3.5f);
	EXPECT_TRUE(source.IsPlaying());
	EXPECT_LE(source.Position(), source.Length());
	source.Stop();
	EXPECT_FALSE(source.IsPlaying());
}
