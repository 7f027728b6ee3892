#pragma once
// The colours of one style, by name: those of palettes.txt and what is mixed from them.

#include <map>
#include <string>
#include <vector>

struct Color {
    int red = 0, green = 0, blue = 0;

    std::string ToSvg() const;                 // #RRGGBB
    std::string ToStyle() const;               // red,green,blue
    Color Mix(Color other, int percent) const; // percent of the other
    bool IsDark() const { return red * 299 + green * 587 + blue * 114 < 128000; }
};

constexpr Color White{255, 255, 255}, BlackColor{0, 0, 0};

class Palette
{
public:
    Palette(std::string name, std::map<std::string, Color> colors);

    Color operator[](const std::string& name) const; // throws for one that doesn't exist
    const std::string& GetName() const { return m_name; }

    static std::vector<Palette> Read(const std::string& path);

private:
    std::string m_name;
    std::map<std::string, Color> m_colors;
};
