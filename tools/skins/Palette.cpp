/*
 * Reads a table of colours, one column for each style, and makes a palette of each column. Colours
 * that can be derived are mixed when a palette is constructed, from those that were read; a lookup
 * of an unknown name throws.
 */
#include "Palette.h"

#include <cstdio>
#include <fstream>
#include <sstream>
#include <stdexcept>

std::string Color::ToSvg() const
{
    char text[8];
    std::snprintf(text, sizeof text, "#%02X%02X%02X", unsigned(red) & 255, unsigned(green) & 255, unsigned(blue) & 255);
    return text;
}

std::string Color::ToStyle() const
{
    return std::to_string(red) + "," + std::to_string(green) + "," + std::to_string(blue);
}

// Whole numbers, rounded by the 50: 100 mixed with 200 at 25 percent is (7500 + 5000 + 50) / 100 =
// 125. At 0 percent this colour stays, at 100 the other one takes its place.
Color Color::Mix(Color other, int percent) const
{
    const auto mix = [=](int a, int b) { return (a * (100 - percent) + b * percent + 50) / 100; };
    return {mix(red, other.red), mix(green, other.green), mix(blue, other.blue)};
}

Palette::Palette(std::string name, std::map<std::string, Color> colors)
    : m_name(std::move(name)), m_colors(std::move(colors))
{
    const Palette& given = *this;
    // All of these are worked out before m_colors changes, so they can build on given colours but
    // not on one another. Each colour looked up here has to be given, even where the file sets the
    // mixed one itself.
    const std::map<std::string, Color> mixed = {
        {"white", White},
        {"tipText", given["paper"].IsDark() ? given["text"] : Color{76, 76, 76}},
        {"paperText", given["paper"].IsDark() ? given["text"] : BlackColor},
        {"menuRarely", given["menuGutter"].Mix(given["face"], 40)},
        {"work", given["barDark"].Mix(given["barLight"], 70)},
        {"barMiddle", given["barLight"].Mix(given["barDark"], 50)},
        {"headerTop", given["light"]},
        {"header", given["barLight"].Mix(given["barDark"], 25)},
        {"tabInactive", given["frame"].Mix(given["barLight"], 60)},
        {"statusDisabled", given["frameText"].Mix(given["status"], 45)},
        {"progress", given["accent"].Mix(given["gleam"], 25)},
        {"hotMiddle", given["hotTop"].Mix(given["hot"], 50)},
        {"accentLight", given["accent"].Mix(given["gleam"], 82)},
        {"mark", given["paper"].IsDark() ? given["hotLine"] : given["accent"]},
        {"today", given["downLine"]},
    };
    // insert leaves names alone that exist already, so a colour from the file wins over the mixed
    // one.
    m_colors.insert(mixed.begin(), mixed.end());
}

Color Palette::operator[](const std::string& name) const
{
    const auto found = m_colors.find(name);
    if (found == m_colors.end())
        throw std::runtime_error(m_name + " has no colour \"" + name + "\"");
    return found->second;
}

std::vector<Palette> Palette::Read(const std::string& path)
{
    std::ifstream file(path);
    if (!file)
        throw std::runtime_error("can't read " + path);
    std::vector<std::string> names;
    std::vector<std::map<std::string, Color>> columns;
    // The first word of a line is the key, the others are values, one per style. The style line
    // has to come before the colours, because it creates the columns; a value beyond the last
    // column makes at() throw. A missing value is noticed only when its colour is looked up.
    for (std::string line; std::getline(file, line);) {
        std::istringstream words(line);
        std::string key, word;
        if (!(words >> key) || key[0] == '#')
            continue;
        for (size_t column = 0; words >> word; ++column) {
            if (key == "style") {
                names.push_back(word);
                columns.emplace_back();
                continue;
            }
            // FF8000 gives 255, 128 and 0.
            const unsigned value = unsigned(std::stoul(word, nullptr, 16));
            columns.at(column)[key] = {int(value >> 16 & 255), int(value >> 8 & 255), int(value & 255)};
        }
    }
    std::vector<Palette> palettes;
    for (size_t i = 0; i < names.size(); ++i)
        palettes.emplace_back(names[i], columns[i]);
    return palettes;
}
