#pragma once

// EACH(MACRO, context, a, b, c) becomes MACRO(context, a) MACRO(context, b) MACRO(context, c), for up to 300 entries.
#define EACH(MACRO, context, ...) __VA_OPT__(EACH_4(EACH_STEP(MACRO, context, __VA_ARGS__)))
#define EACH_STEP(MACRO, context, first, ...)                                                                          \
	MACRO(context, first) __VA_OPT__(EACH_AGAIN EACH_PARENS(MACRO, context, __VA_ARGS__))
#define EACH_AGAIN() EACH_STEP
// Kept apart from EACH_AGAIN, so that the repetition only starts in the next round.
#define EACH_PARENS ()
#define EACH_4(...) EACH_3(EACH_3(EACH_3(EACH_3(__VA_ARGS__))))
#define EACH_3(...) EACH_2(EACH_2(EACH_2(EACH_2(__VA_ARGS__))))
#define EACH_2(...) EACH_1(EACH_1(EACH_1(EACH_1(__VA_ARGS__))))
#define EACH_1(...) EACH_0(EACH_0(EACH_0(EACH_0(__VA_ARGS__))))
#define EACH_0(...) __VA_ARGS__
