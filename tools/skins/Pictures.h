#pragma once
// All pictures of one style, by their names without the style's prefix.

#include "Svg.h"

struct Widths { // left, top, right, bottom
    int left = 0, top = 0, right = 0, bottom = 0;

    static Widths All(int width) { return {width, width, width, width}; }
    std::string ToStyle() const;
};

struct Picture {
    Size size;
    Widths corners;
    Widths sides;                    // all 0: as the corners
    std::vector<std::string> states; // the contents of SVG symbols

    std::string ToSvg() const;
    std::string ToStyle() const; // how the style text describes it
};

class Pictures
{
public:
    enum Family { Office2007, Office2010, Carbon };

    Pictures(const Palette& colors, Family family);

    const std::map<std::string, Picture>& GetAll() const { return m_pictures; }
    const Picture* Find(const std::string& name) const;
    void Remove(const std::string& name) { m_pictures.erase(name); }

private:
    // One state each; a look without a cover draws nothing.
    void AddBoxes(const std::string& name, Size size, const std::vector<Look>& looks, int sides = All, int corner = 3);
    void Add(const std::string& name, Size size, Widths corners, std::vector<Svg> states, Widths sides = {});

    void DrawFrames();
    void DrawCaptionButtons();
    void DrawEngravedFrames();
    void DrawMenus();
    void DrawBars();
    void DrawScrollBars();
    void DrawTabs();
    void DrawSliders();
    void DrawChecks();
    void DrawProgress();
    void DrawRibbonButtons();
    void DrawRibbonBacks();
    void DrawContexts();
    void DrawMainButton();
    void DrawBackstage();

    Color C(const std::string& name) const { return m_colors[name]; }

    const Palette& m_colors;
    const Color m_gleam; // white in light styles
    const Family m_family;
    const double m_radius; // of buttons
    Look m_none, m_push, m_pushOff, m_hot, m_down, m_on, m_onHot, m_onOff, m_beside;
    std::map<std::string, Picture> m_pictures;
};
