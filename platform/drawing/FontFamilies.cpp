/*
 * Describes the three Liberation families by pitch, kind and face, leaving size and weight at
 * their defaults.
 */
#include "platform/drawing/FontFamilies.h"

std::vector<LogFont> ListFonts()
{
    return { { .pitchAndFamily = VARIABLE_PITCH | FF_SWISS, .face = "Liberation Sans" },
        { .pitchAndFamily = VARIABLE_PITCH | FF_ROMAN, .face = "Liberation Serif" },
        { .pitchAndFamily = FIXED_PITCH | FF_MODERN, .face = "Liberation Mono" } };
}
