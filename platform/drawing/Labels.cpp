/*
 * Splits a label into the text to be shown and the place of its marked letter.
 */
#include "platform/drawing/Labels.h"

#include "platform/CodePage.h"

Label::Label(std::string_view written)
{
    for (std::size_t at = 0; at < written.size(); ++at) {
        bool const isSign = written[at] == '&' && at + 1 < written.size();
        // "S&ave" becomes "Save" with mark 1, "A && B" becomes "A & B" without one. The first mark
        // counts; a "&" at the very end stays as text.
        if (isSign && written[++at] != '&' && marked == std::string::npos)
            marked = text.size();
        text += written[at];
    }
}

int Label::Key() const { return marked == std::string::npos ? 0 : LetterAt(marked); }

int Label::LetterAt(std::size_t place) const
{
    return UpperLetter(CharacterCode(std::string_view(text).substr(place, CharacterLength(text, place))));
}
