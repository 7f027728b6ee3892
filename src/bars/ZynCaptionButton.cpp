/*
 * Gives windowless caption buttons their size, glyph, drawing and accessible texts. The hit code
 * in m_nHit selects glyph and words, while the flags that the owner sets decide whether a button
 * shows, is enabled or is pushed. GetAccessibleData collects its data through virtual methods, so
 * a derived class supplies just its rectangle and its words. Frame buttons take their name from
 * the system menu, custom ones from a string resource.
 */
#include "bars/ZynCaptionButton.h"

#include <algorithm>

#include "core/ZynAccessible.h"
#include "core/ZynCommonTools.h"
#include "core/ZynUILanguageManager.h"
#include "drawing/ZynGlyphImages.h"
#include "theme/ZynVisualManager.h"

// The second argument must name the direct base class, because IsKindOf walks this chain.
IMPLEMENT_DYNAMIC(CZynCaptionButton, CObject)
IMPLEMENT_DYNAMIC(CZynFrameCaptionButton, CZynCaptionButton)
IMPLEMENT_DYNAMIC(CZynPaneScrollButton, CZynCaptionButton)
IMPLEMENT_DYNAMIC(CZynCustomCaptionButton, CZynFrameCaptionButton)

CZynCaptionButton::CZynCaptionButton(UINT hit, CWnd* wndParent, int value, BOOL left)
    : m_nHit(hit), m_nValue(value), m_pWndParent(wndParent), m_bLeft(left)
{
    m_nHorzMargin = m_nVertMargin = CZynCommonTools::ScaleByDpi(4, wndParent);
}

CSize CZynCaptionButton::GetSize(const CWnd* wndParent) const
{
    if (m_bHidden)
        return CSize(0, 0);
    // Must stay in place until the sum below is complete, since the theme and the glyphs are asked
    // for their sizes under the parent's DPI.
    CZynDpiContextScope scope(wndParent);
    // The margins count on both sides: with 4 each, the button grows by 8 in width and in height
    // beyond glyph and theme padding.
    return Theme().GetBarCaptionPadding() + CZynGlyphImages::GetSize() + CSize(2 * m_nHorzMargin, 2 * m_nVertMargin);
}

CRect CZynCaptionButton::GetRect() const
{
    // A hidden button gets an empty rectangle, which no point can hit, instead of one at m_point.
    return m_bHidden ? CRect(0, 0, 0, 0) : CRect(m_point, GetSize(m_pWndParent));
}

void CZynCaptionButton::OnDraw(CDC* dc, BOOL active, BOOL horz, BOOL maximized, BOOL disabled)
{
    if (m_bHidden)
        return;
    // The order is the stacking: background, then the theme's button, then the icon on top. A
    // custom button skips the theme's part, so its picture comes from the two hooks alone.
    OnDrawBackground(dc);
    if (!IsCustom())
        Theme().DrawBarCaptionButton(dc, this, active, horz, maximized, disabled || !m_bEnabled);
    OnDrawIcon(dc);
}

int CZynCaptionButton::GetIconID(BOOL horz, BOOL maximized) const
{
    CZynVisualManager* manager = CZynVisualManager::GetInstance();
    switch (m_nHit) {
    case HitPin:
        if (horz)
            return maximized ? CZynGlyphImages::Left : CZynGlyphImages::Right;
        if (!maximized)
            return CZynGlyphImages::Up;
        // A vertical pin that is maximized has no arrow of its own and shows the drop arrow of the
        // menu button.
        [[fallthrough]];
    case HitMenu: return manager->GetDropArrowGlyph(TRUE);
    // The flag is turned round: a pane that is not maximized passes TRUE.
    case HitMaximizePane: return manager->GetMaximizeButtonGlyph(!maximized);
    case HitClose:
    case HitClosePane: return manager->GetCloseButtonGlyph();
    case HitBack: return CZynGlyphImages::PaneBack;
    case HitForward: return CZynGlyphImages::PaneForward;
    case HitMaximize: return CZynGlyphImages::Maximize;
    case HitMinimize: return CZynGlyphImages::Restore;
    case HitPages: return CZynGlyphImages::Menu;
    default: return -1;
    }
}

BOOL CZynCaptionButton::GetAccessibleData(CWnd*, CZynAccessibilityData& data) const
{
    // Cleared first, because the states below are added with OR and must not mix with those of
    // another button.
    data = {};
    GetAccessibleName(data.m_strName);
    GetAccessibleDescription(data.m_strDescription);
    data.m_strDefaultAction = u"Press";
    data.m_nRole = ROLE_SYSTEM_PUSHBUTTON;
    data.m_rect = GetRect();
    if (!m_bEnabled)
        data.m_nState |= STATE_SYSTEM_UNAVAILABLE;
    if (data.m_rect.IsRectEmpty())
        data.m_nState |= STATE_SYSTEM_INVISIBLE;
    // Differs from IsPressed: a pushed button counts even when the cursor has left it, and focus
    // alone does not.
    if (m_bPushed)
        data.m_nState |= STATE_SYSTEM_PRESSED;
    // Without a window the rectangle stays in the parent's coordinates.
    if (AfxGetSafeHwnd(m_pWndParent))
        m_pWndParent->ClientToScreen(data.m_rect);
    return TRUE;
}

BOOL CZynCaptionButton::GetAccessibleName(CString& name) const
{
    // Empties the string even though it answers FALSE, so no text from an earlier call is left in
    // it.
    name.Empty();
    return FALSE;
}

BOOL CZynCaptionButton::GetAccessibleDescription(CString& description) const
{
    description.Empty();
    return FALSE;
}

namespace
{

// What a button of a frame does at the moment, and its words for it.
struct FrameButtonTexts {
    UINT command; // of the system menu
    UINT nameId;
    LPCWSTR name;
    LPCWSTR description;
};

// Picks the words for what a click would do now: HitMaximize gives Restore on a zoomed frame and
// Maximize otherwise. The frame must have a window, which both callers check first. The entries
// are static, so the returned pointer stays valid.
const FrameButtonTexts* TextsOf(UINT hit, CWnd* frame)
{
    static const FrameButtonTexts restore{SC_RESTORE, 17488, u"Restore", u"Restores the window"};
    static const FrameButtonTexts maximize{SC_MAXIMIZE, 17489, u"Maximize", u"Maximizes the window"};
    static const FrameButtonTexts minimize{SC_MINIMIZE, 17487, u"Minimize", u"Minimizes the window"};
    static const FrameButtonTexts close{SC_CLOSE, 16105, u"Close", u"Closes the window"};
    static const FrameButtonTexts help{SC_CONTEXTHELP, 17490, u"Help", u"Shows help information"};
    switch (hit) {
    case CZynCaptionButton::HitClose: return &close;
    case CZynCaptionButton::HitMaximize: return frame->IsZoomed() ? &restore : &maximize;
    case CZynCaptionButton::HitMinimize: return frame->IsIconic() ? &restore : &minimize;
    case CZynCaptionButton::HitHelp: return &help;
    default: return nullptr;
    }
}

}

BOOL CZynFrameCaptionButton::GetAccessibleName(CString& name) const
{
    name.Empty();
    const FrameButtonTexts* texts = AfxGetSafeHwnd(m_pWndParent) ? TextsOf(m_nHit, m_pWndParent) : nullptr;
    if (!texts)
        return FALSE;
    if (CMenu* menu = m_pWndParent->GetSystemMenu(FALSE))
        menu->GetMenuString(texts->command, name, MF_BYCOMMAND);
    // The menu text may carry a shortcut and a mnemonic: in "&Close\tAlt+F4" the tab is at 6,
    // Left(6) keeps "&Close", and removing the ampersand leaves "Close".
    if (int tab = name.Find(u'\t'); tab >= 0)
        name = name.Left(tab);
    name.Remove(u'&');
    // Reached when the menu lacks the command, as a standard system menu does for SC_CONTEXTHELP.
    if (name.IsEmpty())
        GetUILanguageManager()->LoadString(texts->nameId, name, texts->name);
    return TRUE;
}

BOOL CZynFrameCaptionButton::GetAccessibleDescription(CString& description) const
{
    const FrameButtonTexts* texts = AfxGetSafeHwnd(m_pWndParent) ? TextsOf(m_nHit, m_pWndParent) : nullptr;
    description = texts ? texts->description : u"";
    return texts != nullptr;
}

void CZynPaneScrollButton::OnDraw(CDC* dc, BOOL, BOOL, BOOL, BOOL)
{
    // One test covers both a hidden button and one whose m_size is still zero. The base's OnDraw
    // is not called, so the background and icon hooks do not run here.
    if (!GetRect().IsRectEmpty())
        Theme().DrawSmallCaptionButton(dc, this);
}

int CZynPaneScrollButton::GetIconID(BOOL, BOOL) const
{
    switch (m_nHit) {
    case HitScrollUp: return CZynGlyphImages::LargeUp;
    case HitScrollDown: return CZynGlyphImages::LargeDown;
    case HitScrollLeft: return CZynGlyphImages::LargeLeft;
    case HitScrollRight: return CZynGlyphImages::LargeRight;
    default: return -1;
    }
}

CZynCustomCaptionButton::CZynCustomCaptionButton(int index, CWnd* wndParent, UINT stringId, HICON icon, BOOL ownsIcon)
    : CZynFrameCaptionButton(HitCustom + index, wndParent), m_nStringId(stringId), m_hIcon(icon), m_bOwnsIcon(ownsIcon)
{
}

CZynCustomCaptionButton::~CZynCustomCaptionButton()
{
    // An icon that is not owned is left alone; whoever supplied it must keep it alive as long as
    // the button.
    if (m_bOwnsIcon && m_hIcon)
        DestroyIcon(m_hIcon);
}

void CZynCustomCaptionButton::OnDrawIcon(CDC* dc)
{
    const CSize size = m_hIcon ? CZynCommonTools::GetIconSize(m_hIcon) : CSize(0, 0);
    // Also keeps the divisions below from dividing by zero.
    if (size.cx <= 0 || size.cy <= 0)
        return;
    CRect rect = GetRect();
    rect.DeflateRect(6, 6);
    // A larger one shrinks, and keeps its shape.
    const double scale = std::min({1.0, double(rect.Width()) / size.cx, double(rect.Height()) / size.cy});
    // In a button of 30 by 30, 18 by 18 remain. An icon of 32 by 16 gets the scale min(1, 0.5625,
    // 1.125) and is drawn as 18 by 9; one of 16 by 16 keeps its size.
    rect = CZynCommonTools::AlignRect(rect, CSize(int(size.cx * scale), int(size.cy * scale)),
                                      CZynCommonTools::AlignCenter, CZynCommonTools::AlignCenter);
    CZynCommonTools::DrawIconAligned(dc, m_hIcon, rect, CZynCommonTools::AlignCenter, CZynCommonTools::AlignCenter,
                                     m_pWndParent, !m_bEnabled);
}

BOOL CZynCustomCaptionButton::GetAccessibleName(CString& name) const
{
    name = CZynCommonTools::LoadTooltipText(m_nStringId);
    return !name.IsEmpty();
}

BOOL CZynCustomCaptionButton::GetAccessibleDescription(CString& description) const
{
    description.Empty();
    // Keeps what stands before the line feed: "Opens the log\nLog" becomes "Opens the log". A text
    // without one is used whole, and id 0 loads nothing.
    if (m_nStringId && description.LoadString(m_nStringId))
        if (int end = description.Find(u'\n'); end >= 0)
            description = description.Left(end);
    return !description.IsEmpty();
}
