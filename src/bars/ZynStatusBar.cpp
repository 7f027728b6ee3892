/*
 * Draws a bar of panes with text, icon, animation, progress and badge, and answers for them to
 * command updates, tooltips and screen readers. SetIndicators makes the panes and has to come
 * before the setters, which find their pane through GetPane and ignore an index that has none.
 * AdjustLayout turns pane widths into rectangles, and painting, hit testing, tooltips and
 * accessibility read those, so a change of width, font or border has to go through it. The first
 * pane with ID 0 holds the window text.
 */
#include "bars/ZynStatusBar.h"

#include <algorithm>

#include "controls/ZynToolTipCtrl.h"
#include "controls/ZynTooltipFactory.h"
#include "core/ZynCommandManager.h"
#include "core/ZynCommonTools.h"
#include "core/ZynMessages.h"
#include "core/ZynUILanguageManager.h"
#include "drawing/ReadableColor.h"
#include "drawing/ZynMemoryDC.h"
#include "frames/ZynLibraryFrame.h"
#include "menus/ZynPopupMenu.h"
#include "theme/ZynVisualManager.h"

IMPLEMENT_DYNAMIC(CZynStatusBar, CZynControlBar)

BEGIN_MESSAGE_MAP(CZynStatusBar, CZynControlBar)
ON_WM_CREATE()
ON_WM_DESTROY()
ON_WM_SIZE()
ON_WM_MOVE()
ON_WM_NCHITTEST()
ON_WM_SYSCOMMAND()
ON_WM_SETTINGCHANGE()
ON_WM_LBUTTONDBLCLK()
ON_WM_TIMER()
ON_WM_SHOWWINDOW()
ON_MESSAGE(WM_SETFONT, &CZynStatusBar::OnSetFont)
ON_MESSAGE(WM_GETFONT, &CZynStatusBar::OnGetFont)
ON_MESSAGE(WM_SETTEXT, &CZynStatusBar::OnSetText)
ON_MESSAGE(WM_GETTEXT, &CZynStatusBar::OnGetText)
ON_MESSAGE(WM_GETTEXTLENGTH, &CZynStatusBar::OnGetTextLength)
ON_MESSAGE(WM_STYLECHANGED, &CZynStatusBar::OnStyleChanged)
ON_REGISTERED_MESSAGE(ZYLM_UPDATETOOLTIPS, &CZynStatusBar::OnUpdateToolTips)
ON_REGISTERED_MESSAGE(ZYLM_AFTER_CHANGE_UI_LANGUAGE, &CZynStatusBar::OnAfterChangeUILanguage)
ON_NOTIFY_EX_RANGE(TTN_NEEDTEXTW, 0, 0xFFFF, &CZynStatusBar::OnNeedTipText)
END_MESSAGE_MAP()

namespace
{

constexpr DWORD SizeGrip = 0x0100; // SBARS_SIZEGRIP
constexpr int Gap = 2;             // between panes, at 96 DPI
constexpr int Padding = 4;         // of a pane's content, and between icon and text; likewise
constexpr int PaneText = 7;        // how the language manager knows the texts of panes
constexpr UINT RedrawNow = RDW_INVALIDATE | RDW_ERASE | RDW_UPDATENOW;

// What the language manager's translator learns of a text.
struct PaneContext {
    UINT nID;
    CZynStatusPaneRecord* pPane;
    int nItem;
};

// Lets command update handlers act on a pane. OnUpdateCmdUI chooses the pane by m_nIndex; a check
// mark shows as SBPS_POPOUT and a disabled command as SBPS_DISABLED.
class CZynStatusCmdUI : public CCmdUI
{
public:
    explicit CZynStatusCmdUI(CZynStatusBar* bar) : m_pBar(bar) {}

    void Enable(BOOL on) override
    {
        // Tells DoUpdate that a handler has decided, so that it doesn't enable or disable the pane
        // by itself afterwards.
        m_bEnableChanged = TRUE;
        ChangeStyle(SBPS_DISABLED, !on);
    }
    void SetCheck(int check) override { ChangeStyle(SBPS_POPOUT, check != 0); }
    void SetText(LPCTSTR text) override { m_pBar->SetPaneText(int(m_nIndex), text, TRUE); }

private:
    // Changes one bit and keeps the others. SetPaneStyle returns early for an equal style, so
    // repeated updates don't redraw the pane.
    void ChangeStyle(UINT bit, BOOL set)
    {
        const UINT style = m_pBar->GetPaneStyle(int(m_nIndex));
        m_pBar->SetPaneStyle(int(m_nIndex), set ? style | bit : style & ~bit);
    }

    CZynStatusBar* m_pBar;
};

// Where an icon stands: in the middle of its cell, at the top of one that is too low.
CPoint PlaceIcon(const CRect& cellRect, CSize size)
{
    // An icon 16 wide in a cell 20 wide starts 2 from the left. In a cell 10 wide the negative
    // rest becomes 0, so it starts at the edge.
    return CPoint(cellRect.left + std::max(0, (cellRect.Width() - int(size.cx)) / 2),
                  cellRect.top + std::max(0, (cellRect.Height() - int(size.cy)) / 2));
}

}

CZynStatusBar::CZynStatusBar()
{
    SetBorders(4, 2, 0, 0, Gap);
}

CZynStatusBar::~CZynStatusBar()
{
    ClearPanes();
}

// --- Creation

BOOL CZynStatusBar::Create(CWnd* parentWnd, DWORD style, UINT id)
{
    return CreateEx(parentWnd, 0, style, id);
}

// Fails without a parent window. The bar starts with an empty rectangle and gets its place from a
// later layout. A parent with a sizing border adds the grip bit, which GetSizeBoxWidth tests.
BOOL CZynStatusBar::CreateEx(CWnd* parentWnd, DWORD, DWORD style, UINT id)
{
    if (!AfxGetSafeHwnd(parentWnd))
        return FALSE;
    SetBarStyle(style & 0x0040FFFF);
    SetDockSite(nullptr);
    if (parentWnd->GetStyle() & WS_THICKFRAME)
        style |= SizeGrip;
    const CString runtimeClass = SystemInfo().RegisterWindowClass(u"ZynStatusBar");
    if (!CWnd::Create(runtimeClass, nullptr, style | WS_CLIPSIBLINGS, CRect(0, 0, 0, 0), parentWnd, id))
        return FALSE;
    if (auto* frame = CZynLibraryFrame::Of(parentWnd))
        frame->AddControlBar(this, TRUE);
    else if (parentWnd->IsKindOf(RUNTIME_CLASS(CDialog)) && parentWnd == AfxGetMainWnd())
        CZynCommonTools::m_bDialogApp = TRUE;
    return TRUE;
}

// Takes the borders away just for the exact pair of bottom alignment and top border. A bar with
// other border bits keeps them.
BOOL CZynStatusBar::PreCreateWindow(CREATESTRUCT& cs)
{
    // The line above a status bar is the frame's business.
    if ((m_dwBarStyle & 0xFF00) == (CBRS_ALIGN_BOTTOM | CBRS_BORDER_TOP))
        m_dwBarStyle &= ~DWORD(CBRS_BORDER_ANY | CBRS_BORDER_3D);
    return CZynControlBar::PreCreateWindow(cs);
}

// Replaces all panes. ID 0 makes a pane without a name, a quarter of the screen wide, that
// stretches if it is the first. Another ID names a string resource that gives the text and,
// through FitNames, the width. A string that can't be loaded ends the loop with FALSE; the panes
// after it keep their default values, and the layout is still done.
BOOL CZynStatusBar::SetIndicators(const UINT* idArray, int idCount)
{
    ClearPanes();
    m_arPanes.resize(size_t(std::max(0, idCount)));

    BOOL result = TRUE;
    for (int i = 0; idArray && i < idCount; ++i) {
        CZynStatusPaneRecord& pane = m_arPanes[size_t(i)];
        pane.nID = idArray[i];
        if (pane.nID == 0) {
            pane.cxText = GetDefaultPaneWidth(); // without nDpi: the screen stays as wide
            if (i == 0) {
                pane.nStyle |= SBPS_STRETCH | SBPS_NOBORDERS;
                if (m_bFitStretchPane)
                    pane.cxText = 0;
            }
            continue;
        }
        CString text;
        if (!text.LoadString(pane.nID)) {
            result = FALSE;
            break;
        }
        // Marks the width as measured from the name, so FitNames computes it now and after a
        // language change, until SetPaneWidth sets another. The text isn't drawn yet, because the
        // rectangles come with FitNames.
        pane.bFitsName = TRUE;
        SetPaneText(i, text, FALSE);
    }
    FitNames();
    return result;
}

// Measures the translated names of the marked panes, not their present texts, so the widths don't
// follow later texts. The screen DC is used because the bar may have no window yet.
void CZynStatusBar::FitNames()
{
    CClientDC dc(nullptr);
    HGDIOBJ oldFont = ::SelectObject(dc, GetCurrentFont());
    for (CZynStatusPaneRecord& pane : m_arPanes) {
        CString name;
        if (!pane.bFitsName || !name.LoadString(pane.nID))
            continue;
        TranslatePaneText(name, &pane, FALSE);
        pane.cxText = dc.GetTextExtent(name).cx;
        pane.nDpi = int(CZynCommonTools::GetDpiForWindow(this));
    }
    ::SelectObject(dc, oldFont);
    AdjustLayout();
    if (GetSafeHwnd())
        Invalidate();
}

LRESULT CZynStatusBar::OnAfterChangeUILanguage(WPARAM, LPARAM)
{
    FitNames();
    return 0;
}

int CZynStatusBar::GetDefaultPaneWidth()
{
    return CZynCommonTools::GetSystemMetricsForWindow(this, SM_CXSCREEN) / 4;
}

int CZynStatusBar::OnCreate(LPCREATESTRUCT createStruct)
{
    if (CZynControlBar::OnCreate(createStruct) == -1)
        return -1;
    CZynTooltipFactory::CreateToolTip(m_pToolTip, this, CZynTooltipFactory::Controls);
    return 0;
}

void CZynStatusBar::OnDestroy()
{
    CZynTooltipFactory::DeleteToolTip(m_pToolTip);
    ClearPanes();
    CZynControlBar::OnDestroy();
}

// --- Panes

CZynStatusPaneRecord* CZynStatusBar::GetPane(int index) const
{
    // StretchPane stands for the first stretching pane, unless the bar has so many panes that it
    // is an ordinary index. The pointer leads into m_arPanes, so it must not be kept across
    // SetIndicators or ClearPanes. An index out of range gives null.
    if (index == StretchPane && GetCount() <= StretchPane) {
        const auto it = std::ranges::find_if(m_arPanes, [](auto& pane) { return (pane.nStyle & SBPS_STRETCH) != 0; });
        return it == m_arPanes.end() ? nullptr : &*it;
    }
    return index >= 0 && index < GetCount() ? &m_arPanes[size_t(index)] : nullptr;
}

// An animated pane runs a timer under its own ID, which must stop before the frames go. Without a
// window there is no timer left to stop. The icon's size stays as it was.
void CZynStatusBar::DestroyImages(CZynStatusPaneRecord& pane)
{
    if (pane.nFrameCount > 0 && GetSafeHwnd())
        KillTimer(pane.nID);
    if (pane.hImageList)
        ImageList_Destroy(pane.hImageList);
    pane.hImageList = nullptr;
    pane.nCurrFrame = pane.nFrameCount = 0;
}

void CZynStatusBar::ClearPanes()
{
    for (CZynStatusPaneRecord& pane : m_arPanes)
        DestroyImages(pane);
    m_arPanes.clear();
}

// Finds the first pane with the ID, or -1. Asked for 0, it gives the pane that holds the window
// text.
int CZynStatusBar::CommandToIndex(UINT id) const
{
    const auto it = std::ranges::find(m_arPanes, id, &CZynStatusPaneRecord::nID);
    return it == m_arPanes.end() ? -1 : int(it - m_arPanes.begin());
}

void CZynStatusBar::GetItemRect(int index, LPRECT rect) const
{
    if (const auto* pane = GetPane(index))
        *rect = pane->rect;
}

UINT CZynStatusBar::GetPaneStyle(int index) const
{
    const auto* pane = GetPane(index);
    return pane ? pane->nStyle : 0;
}

// Redraws the pane but computes no layout, so a changed SBPS_STRETCH takes effect with the next
// AdjustLayout.
void CZynStatusBar::SetPaneStyle(int index, UINT style)
{
    auto* pane = GetPane(index);
    if (!pane || pane->nStyle == style)
        return;
    pane->nStyle = style;
    if (GetSafeHwnd()) {
        InvalidateRect(pane->rect, FALSE);
        UpdateWindow();
    }
}

void CZynStatusBar::SetPaneWidth(int index, int cx)
{
    auto* pane = GetPane(index);
    const int dpi = int(CZynCommonTools::GetDpiForWindow(this));
    if (!pane || (pane->cxText == cx && pane->nDpi == dpi))
        return;
    // The DPI is stored with the width, so that GetPaneWidth can scale it for another one.
    // Clearing bFitsName keeps FitNames from replacing the width.
    pane->cxText = cx;
    pane->nDpi = dpi;
    pane->bFitsName = FALSE;
    AdjustLayout();
    if (GetSafeHwnd())
        RedrawWindow(nullptr, nullptr, RedrawNow);
}

CString CZynStatusBar::GetPaneText(int index) const
{
    const auto* pane = GetPane(index);
    return pane ? pane->lpszText : CString();
}

CString CZynStatusBar::GetTipText(int index) const
{
    const auto* pane = GetPane(index);
    return pane ? pane->lpszToolTip : CString();
}

// TRUE means that the pane exists, even if the text was the same. The text is stored untranslated,
// and the pane's width stays.
BOOL CZynStatusBar::SetPaneText(int index, LPCTSTR newText, BOOL update)
{
    auto* pane = GetPane(index);
    if (!pane)
        return FALSE;
    const CString text(newText);
    if (pane->lpszText == text)
        return TRUE;
    pane->lpszText = text;
    if (update)
        InvalidatePaneContent(index);
    return TRUE;
}

void CZynStatusBar::SetTipText(int index, LPCTSTR text)
{
    auto* pane = GetPane(index);
    const CString shownText(text);
    if (!pane || pane->lpszToolTip == shownText)
        return;
    pane->lpszToolTip = shownText;
    SetBarStyle(GetBarStyle() | CBRS_TOOLTIPS);
    UpdateTooltips();
}

void CZynStatusBar::SetTipDescription(int index, LPCTSTR text)
{
    if (auto* pane = GetPane(index))
        pane->lpszDescription = text;
}

// A pane that already has an icon gets the new one into the same image list, at the old size and
// without a new layout. A first icon sets size and centring and moves the panes. A null icon
// removes the image, and an animation is ended before an icon takes its place. The list copies the
// icon, so the caller still owns it.
void CZynStatusBar::SetPaneIcon(int index, HICON icon, BOOL update, BOOL alphaBlend, BOOL center)
{
    auto* pane = GetPane(index);
    if (!pane)
        return;
    if (pane->nFrameCount > 0 || !icon)
        DestroyImages(*pane);
    if (icon) {
        if (pane->hImageList) {
            ImageList_ReplaceIcon(pane->hImageList, 0, icon);
        } else {
            const CSize size = CZynCommonTools::GetIconSize(icon);
            pane->cxIcon = size.cx;
            pane->cyIcon = size.cy;
            pane->bCenterIcon = center;
            pane->hImageList =
                ImageList_Create(size.cx, size.cy, ILC_MIRROR | (alphaBlend ? UINT(ILC_COLOR32) : 0xFFu), 1, 0);
            ImageList_AddIcon(pane->hImageList, icon);
            AdjustLayout();
        }
    }
    if (update)
        InvalidatePaneContent(index);
}

// Copies the frames into a list of the pane's own, so the caller keeps the one passed in.
// frameRate is the timer's interval in milliseconds, so a larger value runs slower. A null or
// empty list just ends what was shown before.
void CZynStatusBar::SetPaneAnimation(int index, HIMAGELIST imageList, UINT frameRate, BOOL update, BOOL alphaBlend)
{
    auto* pane = GetPane(index);
    if (!pane)
        return;
    DestroyImages(*pane);
    const int frames = imageList ? ImageList_GetImageCount(imageList) : 0;
    if (frames > 0) {
        ImageList_GetIconSize(imageList, &pane->cxIcon, &pane->cyIcon);
        pane->hImageList =
            ImageList_Create(pane->cxIcon, pane->cyIcon, ILC_MIRROR | (alphaBlend ? UINT(ILC_COLOR32) : 0xFFu), 1, 1);
        for (int i = 0; i < frames; ++i) {
            // ImageList_GetIcon makes a new icon for each frame, which has to be destroyed once it
            // was added.
            HICON icon = ImageList_GetIcon(imageList, i, ILD_TRANSPARENT);
            ImageList_AddIcon(pane->hImageList, icon);
            DestroyIcon(icon);
        }
        pane->nFrameCount = frames;
        AdjustLayout();
        if (GetSafeHwnd())
            SetTimer(pane->nID, frameRate, nullptr);
    }
    if (update)
        InvalidatePaneContent(index);
}

void CZynStatusBar::SetPaneTextColor(int index, COLORREF clr, BOOL update)
{
    auto* pane = GetPane(index);
    if (!pane || pane->clrText == clr)
        return;
    pane->clrText = clr;
    if (update)
        InvalidatePaneContent(index);
}

void CZynStatusBar::SetPaneBackgroundColor(int index, COLORREF clr, BOOL update)
{
    auto* pane = GetPane(index);
    if (!pane || pane->clrBackground == clr)
        return;
    pane->clrBackground = clr;
    if (update)
        InvalidatePaneContent(index);
}

void CZynStatusBar::EnablePaneProgressBar(int index, int total, BOOL text, COLORREF barColor, COLORREF barDestColor,
                                          COLORREF textColor)
{
    auto* pane = GetPane(index);
    if (!pane)
        return;
    // A total of zero or less becomes -1: the pane shows its text again, and SetPaneProgress
    // ignores it.
    pane->nProgressTotal = total > 0 ? total : -1;
    pane->nProgressCurr = 0;
    pane->bProgressText = text;
    pane->clrProgressBar = barColor;
    pane->clrProgressBarDest = barDestColor;
    pane->clrProgressText = textColor;
    InvalidatePaneContent(index);
}

// The clamped position is stored in any case but drawn just when it falls on another quarter of a
// pixel than the one drawn last. With a width of 100 and a total of 1000, steps 1 and 2 fall on
// place 0 like the start, and step 3 on place 1, which redraws. DrawPane sets nProgressDrawn. The
// product is 64 bits wide, so that large totals don't overflow it.
void CZynStatusBar::SetPaneProgress(int index, int position, BOOL update)
{
    auto* pane = GetPane(index);
    if (!pane || pane->nProgressTotal <= 0)
        return;
    position = std::clamp(position, 0, pane->nProgressTotal);
    // Work in many small steps doesn't wait for as many drawings that all look the same.
    const auto getPlace = [&](int step) { return std::int64_t(pane->rect.Width()) * 4 * step / pane->nProgressTotal; };
    pane->nProgressCurr = position;
    if (update && getPlace(position) != getPlace(pane->nProgressDrawn))
        InvalidatePaneContent(index);
}

void CZynStatusBar::InvalidatePaneContent(int index)
{
    const auto* pane = GetPane(index);
    if (!pane || !GetSafeHwnd())
        return;
    CRect rect = pane->rect;
    rect.InflateRect(1, 1);
    RedrawWindow(rect, nullptr, RedrawNow);
}

CZynStatusPaneRecord* CZynStatusBar::HitTestPane(CPoint point)
{
    const auto it = std::ranges::find_if(m_arPanes, [&](auto& pane) { return pane.rect.PtInRect(point); });
    return it == m_arPanes.end() ? nullptr : &*it;
}

// Covers the bar from the right edge of the last stretching pane to the bar's end. rect is left
// alone when the answer is FALSE.
BOOL CZynStatusBar::GetExtendedArea(CRect& rect)
{
    if (!m_bDrawExtendedArea)
        return FALSE;
    for (auto it = m_arPanes.rbegin(); it != m_arPanes.rend(); ++it) {
        if (!(it->nStyle & SBPS_STRETCH))
            continue;
        GetClientRect(rect);
        rect.left = it->rect.right;
        return TRUE;
    }
    return FALSE;
}

HFONT CZynStatusBar::GetCurrentFont()
{
    return m_hFont ? m_hFont : HFONT(CZynCommonTools::GetRegularFont(this)->GetSafeHandle());
}

// --- Layout

CSize CZynStatusBar::CalcFixedLayout(BOOL, BOOL horz)
{
    // The height is the larger of text and icons, plus padding and borders. Shrinking an empty
    // rectangle by the borders leaves top minus bottom as their sum: a font of 16, padding of 4
    // and a top border of 2 give 22. The huge width lets the bar take all that the frame has.
    CClientDC dc(nullptr);
    HGDIOBJ oldFont = ::SelectObject(dc, GetCurrentFont());
    TEXTMETRIC metrics;
    dc.GetTextMetrics(&metrics);
    ::SelectObject(dc, oldFont);

    int height = metrics.tmHeight;
    for (const CZynStatusPaneRecord& pane : m_arPanes)
        height = std::max(height, pane.cyIcon);
    CRect insideRect(0, 0, 0, 0);
    CalcInsideRect(insideRect, horz);
    return CSize(32767, height + CZynCommonTools::ScaleByDpi(Padding, this) + insideRect.top - insideRect.bottom);
}

// A maximized frame, or one without a sizing border, gives the grip no room. Outside a frame, as
// in a dialog, the style bit decides alone. The width is capped by the height inside.
int CZynStatusBar::GetSizeBoxWidth(int insideHeight)
{
    if (!(GetStyle() & SizeGrip))
        return 0;
    const CFrameWnd* frame = CZynSystemInfo::FindParentFrame(this);
    if (frame && (frame->IsZoomed() || !(frame->GetStyle() & WS_THICKFRAME)))
        return 0;
    return std::min(CZynCommonTools::GetSystemMetricsForWindow(this, SM_CXVSCROLL) + 1, insideHeight);
}

int CZynStatusBar::GetPaneWidth(const CZynStatusPaneRecord& pane, UINT dpi) const
{
    if (!pane.nDpi || pane.nDpi == int(dpi) || pane.cxText <= 0)
        return pane.cxText;
    // Letters don't grow evenly.
    CClientDC dc(nullptr);
    HGDIOBJ oldFont = ::SelectObject(dc, const_cast<CZynStatusBar*>(this)->GetCurrentFont());
    const int text = dc.GetTextExtent(pane.lpszText).cx;
    ::SelectObject(dc, oldFont);
    const int width = CZynCommonTools::ScaleByDpiRatio(pane.cxText, UINT(pane.nDpi), dpi);
    // A pane set to 100 at 96 DPI becomes 150 at 144. If its text needs 160 there, the pane gets
    // 160, because that is below 187. A text of 200 leaves it at 150.
    return text < width * 5 / 4 ? std::max(text, width) : width;
}

// The order is fixed: the grip's width comes first, because it narrows the room for the panes,
// then the panes, then the stretching pane between its neighbours. The old rectangles are kept to
// report panes that moved. The tooltips come last, since their tools hold copies of the
// rectangles.
void CZynStatusBar::AdjustLayout()
{
    if (!GetSafeHwnd())
        return;
    CRect insideRect;
    GetClientRect(insideRect);
    CalcInsideRect(insideRect, TRUE);
    m_cxSizeBox = GetSizeBoxWidth(insideRect.Height());
    insideRect.right -= m_cxSizeBox;

    std::vector<CRect> oldRects;
    for (const CZynStatusPaneRecord& pane : m_arPanes)
        oldRects.push_back(pane.rect);
    PlacePanes(insideRect);
    if (m_bFitStretchPane)
        FitStretchPane(insideRect, CZynCommonTools::GetDpiForWindow(this));
    for (size_t i = 0; i < oldRects.size() && i < m_arPanes.size(); ++i)
        if (m_arPanes[i].rect != oldRects[i])
            OnPaneRectChanged(int(i), oldRects[i]);

    m_rectSizeBox.SetRectEmpty();
    if (m_cxSizeBox > 0) {
        m_rectSizeBox = insideRect;
        m_rectSizeBox.left = insideRect.right;
        m_rectSizeBox.right = m_rectSizeBox.left + std::min(m_cxSizeBox, insideRect.Height() + m_nTopBorder);
    }
    UpdateTooltips();
}

void CZynStatusBar::PlacePanes(CRect insideRect)
{
    // Without a grip the panes may run over the right border and one pixel beyond.
    const int limit = m_cxSizeBox > 0 ? int(insideRect.right) : int(insideRect.right) + m_nRightBorder + 1;
    const UINT dpi = CZynCommonTools::GetDpiForWindow(this);
    const int gap = CZynCommonTools::ScaleByDpi(Gap, this), padding = CZynCommonTools::ScaleByDpi(Padding, this);
    const auto widthOf = [&](const CZynStatusPaneRecord& pane) {
        const int textWidth = GetPaneWidth(pane, dpi);
        // A text of 60 and an icon of 16 with a padding of 4 take 60 + 16 + 4 + 4 = 84. The text
        // alone takes 64.
        return textWidth + pane.cxIcon + padding + (textWidth > 0 && pane.cxIcon > 0 ? padding : 0);
    };

    // Starts with one gap more, because the loop takes a gap off after the last pane too. With 400
    // inside, a gap of 2 and panes of 64 and 84, 402 - 66 - 86 leaves 250.
    int spare = insideRect.Width() + gap;
    for (const CZynStatusPaneRecord& pane : m_arPanes)
        spare -= widthOf(pane) + gap;

    int x = insideRect.left;
    for (CZynStatusPaneRecord& pane : m_arPanes) {
        // Panes past the end get an empty rectangle, which painting and hit testing pass over. A
        // pane that crosses the end is cut at the limit.
        if (x >= limit) {
            pane.rect.SetRectEmpty();
            continue;
        }
        int width = widthOf(pane);
        // The first stretching pane takes all the spare room. When spare is negative no pane
        // shrinks; the last ones fall off the end instead.
        if ((pane.nStyle & SBPS_STRETCH) && spare > 0) {
            width += spare;
            spare = 0;
        }
        pane.rect = CRect(x, insideRect.top, std::min(x + width, limit), insideRect.bottom);
        x = pane.rect.right + gap;
    }
}

// Widens the first stretching pane that has no text width to the room between its neighbours.
// Later panes without a place, whose right edge is 0, don't count. If the neighbours leave
// nothing, the rectangle from PlacePanes stays.
void CZynStatusBar::FitStretchPane(CRect insideRect, UINT dpi)
{
    const auto it = std::ranges::find_if(m_arPanes, [&](const CZynStatusPaneRecord& pane) {
        return (pane.nStyle & SBPS_STRETCH) && GetPaneWidth(pane, dpi) == 0;
    });
    if (it == m_arPanes.end())
        return;
    const int gap = CZynCommonTools::ScaleByDpi(Gap, this);
    int left = insideRect.left, right = insideRect.right;
    for (auto before = m_arPanes.begin(); before != it; ++before)
        left = std::max(left, int(before->rect.right) + gap);
    for (auto after = it + 1; after != m_arPanes.end(); ++after)
        if (after->rect.right != 0)
            right = std::min(right, int(after->rect.left) - gap);
    if (right > left) {
        it->rect.left = left;
        it->rect.right = right;
    }
}

void CZynStatusBar::OnSize(UINT type, int cx, int cy)
{
    CZynControlBar::OnSize(type, cx, cy);
    AdjustLayout();
    RedrawWindow(nullptr, nullptr, RedrawNow);
}

void CZynStatusBar::OnSettingChange(UINT flags, LPCTSTR section)
{
    CZynControlBar::OnSettingChange(flags, section);
    AdjustLayout();
}

LRESULT CZynStatusBar::OnStyleChanged(WPARAM wParam, LPARAM lParam)
{
    Default();
    const auto* styles = reinterpret_cast<const STYLESTRUCT*>(lParam);
    if (int(wParam) == GWL_STYLE && (styles->styleNew & ~styles->styleOld & SizeGrip))
        AdjustLayout();
    return 0;
}

// --- Painting

void CZynStatusBar::DoPaint(CDC* paintDC)
{
    CZynMemoryDC memoryDC(*paintDC, this);
    CDC* dc = &memoryDC.GetDC();
    CZynControlBar::DoPaint(dc);

    const CZynSystemInfo& info = SystemInfo();
    HGDIOBJ oldFont = ::SelectObject(*dc, GetCurrentFont());
    const int oldMode = dc->SetBkMode(TRANSPARENT);
    const COLORREF oldTextColor = dc->SetTextColor(info.m_clrBtnText);
    const COLORREF oldBackColor = dc->SetBkColor(info.m_clrBtnFace);
    // The badge follows its own pane, so it lies over the text and the icon.
    for (CZynStatusPaneRecord& pane : m_arPanes) {
        DrawPane(dc, &pane);
        DrawPaneBadge(dc, &pane);
    }
    ::SelectObject(*dc, oldFont);
    if (!m_rectSizeBox.IsRectEmpty())
        Theme().DrawStatusBarSizeBox(dc, this, m_rectSizeBox);
    dc->SetTextColor(oldTextColor);
    dc->SetBkColor(oldBackColor);
    dc->SetBkMode(oldMode);
}

// Order matters: the pane's own background lies under the border, and icon, progress bar or text
// over both. The rectangle shrinks past the parts already drawn, so the later ones get what is
// left. A progress bar takes the place of the text.
void CZynStatusBar::DrawPane(CDC* dc, CZynStatusPaneRecord* pane)
{
    CRect rect = pane->rect;
    if (rect.IsRectEmpty() || !dc->RectVisible(rect))
        return;
    CString text = pane->lpszText;
    text.Trim();

    if (pane->clrBackground != NoColor) {
        CBrush brush(pane->clrBackground);
        dc->FillRect(CRect(rect.left, rect.top, rect.right - 1, rect.bottom), &brush);
    }
    CZynVisualManager* manager = CZynVisualManager::GetInstance();
    manager->DrawStatusBarPaneBorder(dc, this, rect, int(pane->nID), pane->nStyle);
    if (!(pane->nStyle & SBPS_NOBORDERS))
        rect.DeflateRect(2, 1);

    // The icon stands in the middle of the whole pane if that was asked for and the text is empty
    // after trimming. Otherwise it keeps to its cell at the left.
    if (pane->hImageList && pane->cxIcon > 0)
        PaintIcon(dc, *pane, rect, text.IsEmpty() && pane->bCenterIcon);

    if (pane->cxIcon > 0)
        rect.left += pane->cxIcon + CZynCommonTools::ScaleByDpi(Padding, this);
    if (pane->nProgressTotal > 0) {
        rect.DeflateRect(1, 1);
        pane->nProgressDrawn = pane->nProgressCurr;
        const COLORREF barColor = pane->clrProgressBar == NoColor ? SystemInfo().m_clrHilite : pane->clrProgressBar;
        manager->DrawStatusBarProgress(dc, this, rect, pane->nProgressTotal, pane->nProgressCurr, barColor,
                                       pane->clrProgressBarDest, pane->clrProgressText, pane->bProgressText);
    } else if (!text.IsEmpty()) {
        PaintText(dc, pane, rect, text);
    }
}

void CZynStatusBar::PaintIcon(CDC* dc, const CZynStatusPaneRecord& pane, CRect rect, BOOL whole) const
{
    if (!whole)
        rect.right = rect.left + pane.cxIcon;
    const CPoint point = PlaceIcon(rect, CSize(pane.cxIcon, pane.cyIcon));
    ImageList_DrawEx(pane.hImageList, pane.nCurrFrame, *dc, point.x, point.y, 0, 0, CLR_NONE, 0, ILD_NORMAL);
}

void CZynStatusBar::PaintText(CDC* dc, CZynStatusPaneRecord* pane, CRect rect, CString text)
{
    UINT format = DT_SINGLELINE | DT_VCENTER | DT_NOPREFIX;
    if (pane->cxText < 1) {
        // A pane without a text width shows no text, except a stretching one in fit mode, and that
        // one only while it is wider than a quarter of its height: at a height of 20, from 6
        // pixels on. The text then ends in an ellipsis if it is too long.
        if (!m_bFitStretchPane || !(pane->nStyle & SBPS_STRETCH) || rect.Height() / 4 >= rect.Width())
            return;
        format |= DT_END_ELLIPSIS;
    }
    const COLORREF oldColor = dc->SetTextColor(Theme().GetStatusBarPaneTextColor(this, pane));
    const BOOL isEnabled = !(pane->nStyle & SBPS_DISABLED);
    // If the program sets just one of text and background colour, the other comes from the theme,
    // and the two may be too much alike to read. A disabled pane takes this path as well.
    const BOOL isMixed = (pane->clrBackground == NoColor) != (pane->clrText == NoColor); // one is the program's only
    if (!isEnabled || isMixed)
        KeepTextReadable(dc, rect, isEnabled);
    TranslatePaneText(text, pane, FALSE);
    dc->DrawText(text, rect, format);
    dc->SetTextColor(oldColor);
}

BOOL CZynStatusBar::TranslatePaneText(CString& text, CZynStatusPaneRecord* pane, BOOL onlyWhenActive)
{
    PaneContext context{pane->nID, pane, -1};
    return GetUILanguageManager()->TranslateString(text, PaneText, &context, onlyWhenActive);
}

// A number in m_mapGlyphs wins over a custom badge. For a custom one the frame tells the size, and
// its (-1, -1) asks for the theme's. (0, 0) means no badge.
CSize CZynStatusBar::GetPaneBadgeSize(CZynStatusPaneRecord* pane)
{
    const CZynCommandManager& commands = *GetCommandManager();
    int value = 0;
    if (commands.m_mapGlyphs.Lookup(pane->nID, value) && value > 0)
        return Theme().GetBadgeSize(pane->rect.Size());
    if (!commands.m_mapCustomDraw.Lookup(pane->nID, value) || value == 0)
        return CSize(0, 0);
    auto* frame = CZynLibraryFrame::Of(CZynSystemInfo::FindParentFrame(this));
    if (!frame)
        return CSize(0, 0);
    const CSize size = frame->GetStatusBadgeSize(pane->nID, value, this);
    return size == CSize(-1, -1) ? Theme().GetBadgeSize(pane->rect.Size()) : size;
}

// Repeats the choice made in GetPaneBadgeSize, so the two must keep the same order. A badge that
// would cover the pane both ways isn't drawn, which also skips panes with an empty rectangle.
void CZynStatusBar::DrawPaneBadge(CDC* dc, CZynStatusPaneRecord* pane)
{
    const CSize size = GetPaneBadgeSize(pane);
    if (size.cx <= 0 || size.cy <= 0 || (size.cx >= pane->rect.Width() && size.cy >= pane->rect.Height()))
        return;
    CRect rect =
        CZynCommonTools::AlignRect(pane->rect, size, CZynCommonTools::AlignRight, CZynCommonTools::AlignBottom);
    rect.OffsetRect(-1, -1);

    const CZynCommandManager& commands = *GetCommandManager();
    int value = 0;
    if (commands.m_mapGlyphs.Lookup(pane->nID, value) && value > 0) {
        COLORREF clr = UnsetColor;
        commands.m_mapGlyphColors.Lookup(pane->nID, clr);
        Theme().DrawBadge(dc, rect, value, clr);
    } else if (auto* frame = CZynLibraryFrame::Of(CZynSystemInfo::FindParentFrame(this));
               frame && commands.m_mapCustomDraw.Lookup(pane->nID, value)) {
        frame->DrawStatusBadge(dc, rect, pane->nID, value, this);
    }
}

// The timer's ID is the pane's ID. With 3 frames the counter runs 0, 1, 2, 0. Just the icon's cell
// is redrawn.
void CZynStatusBar::OnTimer(UINT_PTR idEvent)
{
    CZynControlBar::OnTimer(idEvent);
    auto* pane = GetPane(CommandToIndex(UINT(idEvent)));
    if (!pane || pane->nFrameCount == 0)
        return;
    pane->nCurrFrame = (pane->nCurrFrame + 1) % pane->nFrameCount;

    CRect rect = pane->rect;
    if (pane->nStyle & SBPS_NOBORDERS)
        --rect.top;
    else
        rect.DeflateRect(1, 1);
    rect.right = rect.left + pane->cxIcon;
    InvalidateRect(rect, FALSE);
    UpdateWindow();
    if (CZynPopupMenu* menu = CZynPopupMenu::GetActiveMenu(); menu && ::IsWindow(menu->m_hWnd)) {
        ClientToScreen(rect);
        CZynPopupMenu::UpdateAllShadows(rect);
    }
}

// --- Commands, text and font of the window

void CZynStatusBar::OnUpdateCmdUI(CFrameWnd* target, BOOL disableIfNoHndler)
{
    CZynStatusCmdUI state(this);
    state.m_pOther = this;
    state.m_nIndexMax = UINT(GetCount());
    // The count is read anew for each round, so the index stays in range if a handler replaces the
    // panes.
    for (state.m_nIndex = 0; state.m_nIndex < UINT(GetCount()); ++state.m_nIndex) {
        state.m_nID = m_arPanes[state.m_nIndex].nID;
        state.DoUpdate(target, disableIfNoHndler);
    }
    UpdateDialogControls(target, disableIfNoHndler);
}

LRESULT CZynStatusBar::OnSetFont(WPARAM wParam, LPARAM lParam)
{
    // The handle is stored, not copied, so the sender has to keep the font alive while the bar
    // uses it.
    m_hFont = HFONT(wParam);
    AdjustLayout();
    if (lParam)
        RedrawWindow(nullptr, nullptr, RedrawNow);
    return 0;
}

LRESULT CZynStatusBar::OnGetFont(WPARAM, LPARAM)
{
    return LRESULT(GetCurrentFont());
}

LRESULT CZynStatusBar::OnSetText(WPARAM, LPARAM lParam)
{
    const int index = CommandToIndex(0);
    // The window text lives in the first pane with ID 0. Without such a pane the message fails
    // with -1.
    return index != -1 && SetPaneText(index, LPCTSTR(lParam), TRUE) ? 0 : -1;
}

LRESULT CZynStatusBar::OnGetText(WPARAM wParam, LPARAM lParam)
{
    // The cap keeps a huge size from turning negative as an int. A buffer of 10 and a text of 12
    // give 9 characters and the zero, so 10 is returned.
    const int size = int(std::min<WPARAM>(wParam, 0x7FFFFFFF));
    auto* buffer = LPTSTR(lParam);
    if (size == 0 || !buffer)
        return 0;
    const CString text = GetPaneText(CommandToIndex(0));
    const int copied = std::min(size - 1, int(text.GetLength()));
    std::copy_n(LPCTSTR(text), copied, buffer);
    buffer[copied] = 0;
    return copied + 1; // with the zero, as callers of this bar expect it
}

LRESULT CZynStatusBar::OnGetTextLength(WPARAM, LPARAM)
{
    return GetPaneText(CommandToIndex(0)).GetLength();
}

// --- Mouse

void CZynStatusBar::OnLButtonDblClk(UINT flags, CPoint point)
{
    // A double click sends the pane's ID as a command, like a menu item. It is posted, so the
    // command runs after this message is done.
    if (const auto* pane = HitTestPane(point)) {
        CWnd* owner = GetOwner();
        (owner ? owner : GetParent())->PostMessage(WM_COMMAND, pane->nID);
    }
    CZynControlBar::OnLButtonDblClk(flags, point);
}

// Over the grip the bar claims to be a sizing corner, the left one in a mirrored window. Dragging
// there makes the system send SC_SIZE to the bar, and OnSysCommand passes it on to the frame.
LRESULT CZynStatusBar::OnNcHitTest(CPoint point)
{
    if (m_cxSizeBox != 0) {
        CRect rect;
        GetClientRect(rect);
        CalcInsideRect(rect, TRUE);
        rect.left = rect.right - std::min(m_cxSizeBox - 1, rect.Height());
        ClientToScreen(rect);
        if (rect.PtInRect(point))
            return GetExStyle() & WS_EX_LAYOUTRTL ? HTBOTTOMLEFT : HTBOTTOMRIGHT;
    }
    return CZynControlBar::OnNcHitTest(point);
}

void CZynStatusBar::OnSysCommand(UINT id, LPARAM lParam)
{
    // The low four bits carry the sizing direction and are masked for the test: 0xF008 with 0xFFF0
    // gives 0xF000, which is SC_SIZE. The frame gets the id with those bits.
    CFrameWnd* frame = m_cxSizeBox != 0 && (id & 0xFFF0) == SC_SIZE ? CZynSystemInfo::FindParentFrame(this) : nullptr;
    if (frame)
        frame->SendMessage(WM_SYSCOMMAND, id, lParam);
    else
        CZynControlBar::OnSysCommand(id, lParam);
}

// The frame's border has the bar's colour beside it.
void CZynStatusBar::OnMove(int x, int y)
{
    CZynControlBar::OnMove(x, y);
    if (Theme().IsFrameLinkedToStatusBar())
        if (CFrameWnd* frame = CZynSystemInfo::FindParentFrame(this))
            frame->SendMessage(WM_NCPAINT);
}

void CZynStatusBar::OnShowWindow(BOOL show, UINT status)
{
    CZynControlBar::OnShowWindow(show, status);
    if (show) // the frame may have another border by now, and a grip
        AdjustLayout();
    if (m_bNoFrameNotifyOnShow || !Theme().IsFrameLinkedToStatusBar())
        return;
    if (CFrameWnd* frame = CZynSystemInfo::FindParentFrame(this))
        frame->PostMessage(ZYLM_CHANGEVISUALMANAGER);
}

BOOL CZynStatusBar::PreTranslateMessage(MSG* msg)
{
    if (AfxGetSafeHwnd(m_pToolTip))
        m_pToolTip->RelayEvent(msg);
    return CZynControlBar::PreTranslateMessage(msg);
}

// --- Tooltips

void CZynStatusBar::UpdateTooltips()
{
    if (!m_pToolTip || !m_pToolTip->GetSafeHwnd())
        return;
    // Asks for index 0 again and again, since a deletion moves the rest up. The break keeps the
    // loop from running for ever if the control hands out no tool.
    while (m_pToolTip->GetToolCount() > 0) {
        TOOLINFO tool = {};
        tool.cbSize = sizeof(tool);
        if (!m_pToolTip->SendMessage(TTM_ENUMTOOLSW, 0, LPARAM(&tool)))
            break;
        m_pToolTip->SendMessage(TTM_DELTOOLW, 0, LPARAM(&tool));
    }
    // The tool ID is the pane's index plus 1, because a tool with a rectangle needs an ID other
    // than 0. OnNeedTipText takes the 1 off again and supplies the text when a tip is about to
    // show.
    for (int i = 0; i < GetCount(); ++i)
        if (!m_arPanes[size_t(i)].lpszToolTip.IsEmpty())
            m_pToolTip->AddTool(this, LPSTR_TEXTCALLBACKW, m_arPanes[size_t(i)].rect, UINT_PTR(i) + 1);
}

BOOL CZynStatusBar::OnNeedTipText(UINT, NMHDR* nmhdr, LRESULT* result)
{
    auto* pane = GetPane(int(nmhdr->idFrom) - 1);
    if (!pane || pane->lpszToolTip.IsEmpty())
        return FALSE;
    static CString shownTip; // the tooltip reads it after this call
    shownTip = pane->lpszToolTip;
    TranslatePaneText(shownTip, pane, FALSE);
    if (auto* tip = DYNAMIC_DOWNCAST(CZynToolTipCtrl, m_pToolTip); tip && !pane->lpszDescription.IsEmpty()) {
        CString description = pane->lpszDescription;
        PaneContext context{pane->nID, pane, -1};
        GetUILanguageManager()->TranslateString(description, CZynUILanguageManager::MessageString, &context);
        tip->SetDescription(description);
    }
    reinterpret_cast<NMTTDISPINFO*>(nmhdr)->lpszText = shownTip.GetBuffer();
    *result = 0;
    return TRUE;
}

LRESULT CZynStatusBar::OnUpdateToolTips(WPARAM wParam, LPARAM)
{
    if (m_pToolTip && m_pToolTip->GetSafeHwnd() && (wParam & CZynTooltipFactory::Controls)) {
        // A newly made control has no tools, so they have to be added again.
        CZynTooltipFactory::CreateToolTip(m_pToolTip, this, CZynTooltipFactory::Controls);
        UpdateTooltips();
    }
    return 0;
}

// --- Screen readers: child n is pane n - 1

LONG CZynStatusBar::GetAccChildCount()
{
    return GetCount();
}

HRESULT CZynStatusBar::get_accChild(VARIANT, IDispatch** childObject)
{
    // The panes are simple elements without an object of their own. S_FALSE tells the client to
    // ask the bar for them by child number.
    return childObject ? S_FALSE : E_INVALIDARG;
}

HRESULT CZynStatusBar::get_accValue(VARIANT, BSTR*)
{
    return S_FALSE;
}

// The bar's own name is the window text, or a fixed word if that is empty. A pane's name is its
// text, translated on a copy.
HRESULT CZynStatusBar::get_accName(VARIANT child, BSTR* name)
{
    if (!name)
        return E_INVALIDARG;
    if (child.vt == VT_I4 && child.lVal == CHILDID_SELF) {
        CString shownName = GetPaneText(CommandToIndex(0));
        return Answer(name, shownName.IsEmpty() ? CString(u"StatusBar") : shownName);
    }
    auto* pane = child.vt == VT_I4 ? GetPane(child.lVal - 1) : nullptr;
    if (!pane || !OnSetAccData(child.lVal))
        return S_FALSE;
    CString shownName = pane->lpszText;
    TranslatePaneText(shownName, pane, TRUE);
    return Answer(name, shownName);
}

HRESULT CZynStatusBar::get_accDescription(VARIANT child, BSTR* description)
{
    if (!description || child.vt != VT_I4)
        return E_INVALIDARG;
    if (child.lVal == CHILDID_SELF)
        return Answer(description, u"StatusBar");
    const auto* pane = GetPane(child.lVal - 1);
    return pane && OnSetAccData(child.lVal) ? Answer(description, pane->lpszToolTip) : S_FALSE;
}

HRESULT CZynStatusBar::get_accRole(VARIANT child, VARIANT* role)
{
    if (!role || child.vt != VT_I4)
        return E_INVALIDARG;
    return Answer(role, child.lVal == CHILDID_SELF ? ROLE_SYSTEM_STATUSBAR : ROLE_SYSTEM_STATICTEXT);
}

HRESULT CZynStatusBar::get_accState(VARIANT child, VARIANT* state)
{
    if (!state || child.vt != VT_I4)
        return E_INVALIDARG;
    LONG stateBits = 0;
    if (child.lVal != CHILDID_SELF) {
        const auto* pane = GetPane(child.lVal - 1);
        if (!pane || !OnSetAccData(child.lVal))
            return S_FALSE;
        CRect clientRect, visibleRect;
        GetClientRect(clientRect);
        // A pane that found no room has an empty rectangle, which intersects nothing, so it is
        // reported as invisible.
        if (!visibleRect.IntersectRect(pane->rect, clientRect))
            stateBits = STATE_SYSTEM_INVISIBLE | STATE_SYSTEM_OFFSCREEN;
    }
    return Answer(state, stateBits);
}

HRESULT CZynStatusBar::accLocation(LONG* left, LONG* top, LONG* width, LONG* height, VARIANT child)
{
    if (!left || !top || !width || !height)
        return E_INVALIDARG;
    CRect rect;
    // Screen readers want screen coordinates, so a pane's rectangle is converted. GetWindowRect
    // gives them for the bar itself.
    if (child.vt == VT_I4 && child.lVal != CHILDID_SELF) {
        const auto* pane = GetPane(child.lVal - 1);
        if (!pane || !OnSetAccData(child.lVal))
            return S_FALSE;
        rect = pane->rect;
        ClientToScreen(rect);
    } else {
        GetWindowRect(rect);
    }
    *left = rect.left;
    *top = rect.top;
    *width = rect.Width();
    *height = rect.Height();
    return S_OK;
}

HRESULT CZynStatusBar::HitTestAccChild(CPoint point, VARIANT* child)
{
    const auto* pane = HitTestPane(point);
    return Answer(child, pane ? IndexOf(pane) + 1 : CHILDID_SELF);
}
