#include "platform/values/NumberMask.h"

#include "platform/values/Formats.h"
#include "platform/values/TypingFormats.h"

#include <algorithm>
#include <cctype>

bool IsNumberBegun(std::string_view form, std::string_view typed, bool takesAllDigits)
{
    std::string number(typed);
    std::erase_if(number, [&](char each) {
        return std::string_view("0123456789,.-#").find(each) == std::string_view::npos
            && form.find(each) != std::string_view::npos;
    });
    std::string_view text(number);
    text.remove_prefix(text.starts_with('-') ? 1 : 0);
    if (text.find_first_not_of("0123456789,.") != std::string_view::npos || std::ranges::count(text, '.') > 1)
        return false;
    if (form.empty() || takesAllDigits)
        return true;
    auto const digits = [](std::string_view part) {
        return std::ranges::count_if(
            part, [](unsigned char each) { return std::isdigit(each) || each == '#'; });
    };
    auto const point = std::min(text.find('.'), text.size()),
               formPoint = std::min(form.find('.'), form.size());
    return digits(text.substr(0, point)) <= digits(form.substr(0, formPoint))
        && digits(text.substr(point)) <= digits(form.substr(formPoint));
}

double NumberInForm(std::string_view form, std::string_view text)
{
    std::string number(text);
    std::erase(number, ',');
    return ParseDouble(ReadTypedNumber(number, form).value_or(number)).value;
}

bool HasDecimalComma(std::string_view form, std::string_view text)
{
    constexpr int parted = 3;
    auto const comma = text.rfind(',');
    if (comma == text.npos)
        return false;
    auto const point = text.find('.');
    auto const behind = std::ranges::count_if(
        text.substr(comma), [](unsigned char each) { return std::isdigit(each) != 0; });
    return (form.find('.') != form.npos || form.find(',') == form.npos)
        && (point == text.npos ? behind != parted : comma > point);
}

std::string WithDecimalsOf(double number, std::string form)
{
    constexpr std::string_view places = "#0,.";
    auto const text = vmFormatNumber(WithoutNoise(ShowsHundredths(form) ? number * 100 : number), {});
    auto const needed = text.size() - std::min(text.find('.'), text.size()); // with the point
    auto const first = std::min(form.find_first_of(places), form.size());
    auto const end = std::min(form.find_first_not_of(places, first), form.size());
    auto const point = std::min(form.find('.', first), end);
    if (!form.empty() && needed > end - point)
        form.insert(end,
            (point == end ? "." : "") + std::string(needed - std::max<std::size_t>(end - point, 1), '#'));
    return form;
}
