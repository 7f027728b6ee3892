/*
 * Fills a board with two columns of edits, one themed and one not, and a third column of multiline
 * edits, scroll bars and a list box. The theme is chosen first, by runtime class, and only then is
 * the board made. Both themes used here are derived ones that answer TRUE when asked whether they
 * draw scroll bars. The board holds its controls in vectors of pointers, and their sizes also
 * supply the next control ID.
 */
#include "controls/ZynEdit.h"
#include "controls/ZynListBox.h"
#include "controls/ZynScrollBar.h"
#include "core/ZynCommonTools.h"
#include "gallery/Board.h"
#include "resources/drawing/Ids.h"
#include "theme/ZynVisualManager.h"
#include "theme/ZynVisualManagerXP.h"

// Edits with everything that they can show, and scroll bars that the theme draws.
namespace
{

// The classic themes leave scroll bars to the system; here they draw them.
template <class Base>
class WithScrollBars : public Base
{
public:
    using Base::Base;
    BOOL DrawsOwnScrollBars() override { return TRUE; }
    BOOL SupportsCompactScrollBars() override { return TRUE; }
};

class ClassicWithScrollBars : public WithScrollBars<CZynVisualManager>
{
    DECLARE_DYNCREATE(ClassicWithScrollBars)
};
// WithScrollBars declares no runtime class of its own, so the macro is given the theme below it as
// the base.
IMPLEMENT_DYNCREATE(ClassicWithScrollBars, CZynVisualManager)

class XPWithScrollBars : public WithScrollBars<CZynVisualManagerXP>
{
    DECLARE_DYNCREATE(XPWithScrollBars)
};
IMPLEMENT_DYNCREATE(XPWithScrollBars, CZynVisualManagerXP)

class Host : public gallery::Board
{
public:
    explicit Host(CWnd* parent) : gallery::Board(parent)
    {
        AddEdits(12, TRUE);
        AddEdits(224, FALSE);
        AddTexts();
        AddBars();
        AddList();
    }

private:
    // A style that is passed replaces the default, so callers who still want ES_AUTOHSCROLL must
    // repeat it. The reference returned stays good while the vector grows, since the edits
    // themselves lie on the heap.
    CZynEdit& Add(int x, int y, int width, int height, LPCTSTR text, BOOL themed = TRUE, DWORD style = ES_AUTOHSCROLL)
    {
        auto edit = std::make_unique<CZynEdit>();
        edit->m_bVisualManagerStyle = themed;
        const CRect rect = CZynCommonTools::ScaleRectByDpi(CRect(CPoint(x, y), CSize(width, height)), this);
        edit->CreateEx(WS_EX_CLIENTEDGE, u"Edit", text, WS_CHILD | WS_VISIBLE | WS_TABSTOP | style, rect, this,
                       UINT(100 + m_edits.size()));
        edit->SetFont(CZynCommonTools::GetRegularFont(this));
        m_edits.push_back(std::move(edit));
        return *m_edits.back();
    }

    // Called with the same rows for both values of themed, so that each edit has its counterpart
    // at the same height in the other column.
    void AddEdits(int x, BOOL themed)
    {
        int y = 12;
        // Each call moves y down by the height and a gap of 6: the first edits lie at 12, 42 and
        // 72, and the one 40 high pushes the next down by 46.
        auto next = [&](LPCTSTR text, int height = 24, DWORD style = ES_AUTOHSCROLL) -> CZynEdit& {
            CZynEdit& edit = Add(x, y, 200, height, text, themed, style);
            y += height + 6;
            return edit;
        };
        next(u"").SetPrompt(u"Name of the new folder");
        next(u"").SetPrompt(u"A prompt that is longer than the edit is wide, and cut off");
        next(u"budget").SetErrorMessage(u"This name is taken already", RGB(209, 52, 56));
        next(u"").EnableSearchMode(TRUE, u"Search");
        next(u"panes").EnableSearchMode(TRUE, u"Search");
        next(u"Custom").EnableBrowseButton();
        next(u"/home/user/Letter.txt").EnableFileButton();
        // The same edit as the one above but for SetRecolorImages, so the two can be compared.
        CZynEdit& plain = next(u"/home/user/Letter.txt");
        plain.EnableFileButton();
        plain.SetRecolorImages();
        next(u"1.5").EnableCalculatorButton();
        next(u"secret", 24, ES_AUTOHSCROLL | ES_PASSWORD).EnablePasswordPeek();
        next(u"With an image").SetLeftImage(UINT(IDR_USER_SMALL));
        next(u"Centred", 40).SetVerticalAlignment(6);
        // The button is added while the edit is still enabled; disabling comes last.
        CZynEdit& disabled = next(u"Disabled");
        disabled.EnableFileButton();
        disabled.EnableWindow(FALSE);
        next(u"Read only", 24, ES_AUTOHSCROLL | ES_READONLY);
    }

    void AddTexts()
    {
        CString text;
        // Thirty lines are far more than an edit 130 high can show, which gives the vertical bar
        // something to scroll. A multiline edit needs both \r and \n to break a line.
        for (int i = 1; i <= 30; ++i)
            text += CString(u"A line of text that goes on beyond the edge of this window, number ") +
                    std::to_string(i).c_str() + u"\r\n";
        // ES_AUTOHSCROLL keeps the long lines from being wrapped; otherwise the horizontal bar
        // would have nothing to do.
        constexpr DWORD style = ES_MULTILINE | ES_AUTOVSCROLL | ES_AUTOHSCROLL | WS_VSCROLL | WS_HSCROLL;
        Add(436, 12, 210, 130, text, TRUE, style);
        CZynEdit& dark = Add(436, 150, 210, 130, text, TRUE, style);
        CZynEditColorTheme colors;
        colors.clrBackground = RGB(45, 45, 48);
        colors.clrText = RGB(220, 220, 220);
        colors.clrBorder = RGB(90, 90, 90);
        colors.clrBorderFocused = RGB(0, 120, 212);
        dark.SetColorTheme(colors);
        dark.EnableFileButton();
        dark.SetRecolorImages();
    }

    void AddBars()
    {
        // The first bar is left as it is, the second is disabled, and the last two have colours of
        // their own: dark and flat, then light with a gradient.
        for (int i = 0; i < 4; ++i) {
            auto bar = std::make_unique<CZynScrollBar>();
            const CRect rect = CZynCommonTools::ScaleRectByDpi(CRect(CPoint(436, 290 + i * 24), CSize(210, 17)), this);
            bar->Create(WS_CHILD | WS_VISIBLE | SBS_HORZ, rect, this, UINT(200 + i));
            // The range 0 to 99 holds 100 units and a page is 20, so the thumb takes a fifth of
            // the track and the position can reach 99 - 20 + 1 = 80. It stands at 30.
            SCROLLINFO info{sizeof(info), SIF_ALL, 0, 99, 20, 30, 0};
            bar->SetScrollInfo(&info);
            if (i == 1)
                bar->EnableWindow(FALSE);
            if (i >= 2) {
                bar->m_nDrawMode = CZynScrollBar::OwnColors;
                bar->m_Colors.clrTrack = i == 2 ? RGB(45, 45, 48) : RGB(222, 236, 249);
                bar->m_Colors.bAutoHotColors = TRUE;
                bar->m_Colors.bGradient = i == 3;
                // Called once all the colour fields are filled in.
                bar->UpdateCustomColors();
            }
            m_bars.push_back(std::move(bar));
        }
    }

    void AddList()
    {
        const CRect rect = CZynCommonTools::ScaleRectByDpi(CRect(436, 390, 536, 460), this);
        m_list.m_bVisualManagerStyle = TRUE;
        // LBS_HASSTRINGS makes the owner-drawn list keep the texts, and LBS_NOINTEGRALHEIGHT keeps
        // the height asked for instead of cutting it to whole items.
        m_list.Create(WS_CHILD | WS_VISIBLE | WS_BORDER | WS_VSCROLL | LBS_OWNERDRAWFIXED | LBS_HASSTRINGS |
                          LBS_NOINTEGRALHEIGHT,
                      rect, this, 300);
        m_list.SetFont(CZynCommonTools::GetRegularFont(this));
        for (LPCTSTR text : {u"Monday", u"Tuesday", u"Wednesday", u"Thursday", u"Friday", u"Saturday", u"Sunday"})
            m_list.AddString(text);
        m_list.SetCurSel(1);
    }

    CZynListBox m_list;
    // Held by pointer because a window stays tied to the address of its object, which must not
    // move when the vector grows.
    std::vector<std::unique_ptr<CZynEdit>> m_edits;
    std::vector<std::unique_ptr<CZynScrollBar>> m_bars;
};

// The theme must be set before the board is built, as the controls are created in the board's
// constructor.
void Open(HWND window, CRuntimeClass* theme)
{
    CZynVisualManager::SetManagerClass(theme);
    new Host(CWnd::FromHandle(window));
}

gallery::Page classic(
    u"Edits", [](HWND window) { Open(window, RUNTIME_CLASS(ClassicWithScrollBars)); }, 660, 470);
gallery::Page compact(
    u"EditsCompact",
    [](HWND window) {
        // Set before the board exists. This is the one difference from the EditsXP page, and
        // nothing here sets it back.
        SystemInfo().m_bAutoHideScrollBars = TRUE;
        Open(window, RUNTIME_CLASS(XPWithScrollBars));
    },
    660, 470);
gallery::Page xp(
    u"EditsXP", [](HWND window) { Open(window, RUNTIME_CLASS(XPWithScrollBars)); }, 660, 470);

}
