/*
 * Supplies constant menu descriptors for edit masks and formats. In each text a tab parts the
 * entries Style, Items and Values, and a bar parts the members of a list. Items and Values are
 * matched by position alone, so a member that is added, moved or removed in one list needs the
 * same change in the other.
 */
#pragma once

#include <string_view>

// What the pages for edit masks and formats offer, as descriptors of a property entry: the texts of the menu
// and, at the same places, the formats that they insert.
namespace FormatMenu {
// Both lists have 14 members: the seventh item, "[date] - International", inserts the seventh
// value, "[date]".
constexpr std::string_view Date
    = "Style=EditMenu\t"
      "Items=dd - Day of Month|mm - Month Number|yy - Year|jjj - Julian Day|mmm - Month Abbreviation|"
      "yyyy - Century and Year|[date] - International|mm/dd/yy|dd/mm/yy|mm/dd/yyyy|dd/mm/yyyy|dd/mmm/yy|"
      "jjj/yy|jjj/yyyy\t"
      "Values=dd|mm|yy|jjj|mmm|yyyy|[date]|mm/dd/yy|dd/mm/yy|mm/dd/yyyy|dd/mm/yyyy|dd/mmm/yy|jjj/yy|"
      "jjj/yyyy";
constexpr std::string_view DateTime
    = "Style=EditMenu\t"
      "Items=dd - Day of Month|mm - Month Number|yy - Year|jjj - Julian day|mmm - Month Abbreviation|"
      "yyyy - Century and Year|hh:mm:ss:fff - Hour:Minute:Second:Fraction|[date] [time] - International|"
      "mm/dd/yy hh:mm:ss|mm/dd/yyyy hh:mm:ss|dd/mm/yyyy hh:mm:ss|jjj/yy hh:mm:ss|jjj/yyyy hh:mm:ss|"
      "mm/dd/yy hh:mm:ss:ffffff\t"
      "Values=dd|mm|yy|jjj|mmm|yyyy|hh:mm:ss:fff|[date] [time]|mm/dd/yy hh:mm:ss|mm/dd/yyyy hh:mm:ss|"
      "dd/mm/yyyy hh:mm:ss|jjj/yy hh:mm:ss|jjj/yyyy hh:mm:ss|mm/dd/yy hh:mm:ss:ffffff";
// Here both lists are the same, so the menu shows just what it inserts.
constexpr std::string_view Sample
    = "Style=EditMenu\t"
      "Items=XXXXXXXXXXXXXXXXXXXX|###,###.00|mm/dd/yy|hh:mm:ss:fff|mm/dd/yy hh:mm:ss:fff\t"
      "Values=XXXXXXXXXXXXXXXXXXXX|###,###.00|mm/dd/yy|hh:mm:ss:fff|mm/dd/yy hh:mm:ss:fff";
constexpr std::string_view Number = "Style=EditMenu\t"
                                    "Items=# - Number|[currency(7)] - International|###,###.00|#####\t"
                                    "Values=#|[currency(7)]|###,###.00|#####";
// The descriptions stand in Items only: "! - Upper case" inserts a bare "!".
constexpr std::string_view String
    = "Style=EditMenu\t"
      "Items=! - Upper case|^ - Lower case|# - Number|a - Alphanumeric|x - Any character|###-##-####|"
      "#####|None\t"
      "Values=!|^|#|a|x|###-##-####|#####|None";
// The format hh:mm:ss:fff is there twice, first with a description and then bare, and must be
// counted twice in both lists.
constexpr std::string_view Time
    = "Style=EditMenu\t"
      "Items=hh:mm:ss:fff - Hour:Minute:Second:Fraction|[time] - International|hh:mm:ss|hh:mm:ss:fff|"
      "hh:mm:ss:ffffff\t"
      "Values=hh:mm:ss:fff|[time]|hh:mm:ss|hh:mm:ss:fff|hh:mm:ss:ffffff";
}
