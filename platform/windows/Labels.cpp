/*
 * Reads the "&" marks in labels.
 */
#include "platform/windows/Labels.h"

#include <cctype>

int LabelKey(std::string_view label)
{
    for (std::size_t at = label.find('&'); at + 1 < label.size(); at = label.find('&', at + 2)) {
        if (label[at + 1] != '&')
            return std::toupper(static_cast<unsigned char>(label[at + 1]));
    }
    return 0;
}

std::string PlainLabel(std::string_view label)
{
    std::string plain;
    for (std::size_t at = 0; at < label.size(); ++at) {
        // Skips the mark and copies what follows: "Cu&t" gives "Cut", "A&&B" gives "A&B". A single
        // "&" at the very end stays.
        if (label[at] == '&' && at + 1 < label.size())
            ++at;
        plain += label[at];
    }
    return plain;
}
