#pragma once
// Writes one state of a picture as the content of an SVG symbol. Sizes are pixels at 100 percent; lines lie in the
// middle of their pixels, so that they stay sharp.

#include <string>

#include "Palette.h"

struct Size {
    int width, height;
};

// How a button, panel or bar looks in one state: filled from top to bottom, framed, with a lighter line inside.
struct Look {
    Color top, bottom, line;
    double shine = 0; // how strong the line inside is
    double cover = 1; // of the filling
};

// Text that takes numbers, too.
class Text
{
public:
    Text& operator<<(const std::string& text)
    {
        m_text += text;
        return *this;
    }
    Text& operator<<(double number);
    const std::string& Get() const { return m_text; }

private:
    std::string m_text;
};

enum Sides { Left = 1, Top = 2, Right = 4, Bottom = 8, All = 15 };

class Svg
{
public:
    explicit Svg(Size size, bool across = false) : m_size(size), m_across(across) {}

    // A filled box. Its frame lies only on the given sides; on the others the box goes on beyond the picture.
    Svg& Box(const Look& look, double radius = 0, int sides = All);
    Svg& Frame(Color color, double radius = 0, int sides = All, double inset = 0, double opacity = 1);
    Svg& Fill(Color top, Color bottom, double radius = 0, int sides = All, double inset = 0, double opacity = 1);
    Svg& Rect(double x, double y, double width, double height, Color color, double opacity = 1);
    Svg& Stroke(const std::string& path, Color color, double width = 1, double opacity = 1);
    Svg& Shape(const std::string& path, Color top, Color bottom, Color line);
    Svg& Shape(const std::string& path, Color fill);
    Svg& Circle(double x, double y, double radius, Color top, Color bottom, Color line);
    Svg& Dot(double x, double y, double radius, Color color, double opacity = 1);

    std::string Take() const { return m_text.Get(); }
    Size GetSize() const { return m_size; }

private:
    std::string Gradient(Color top, Color bottom); // over the whole picture; what fills with it
    void RoundRect(double inset, double radius, int sides);

    Size m_size;
    bool m_across; // gradients run from left to right
    Text m_text;
    int m_gradients = 0;
};
