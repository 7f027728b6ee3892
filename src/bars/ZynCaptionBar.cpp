/*
 * Draws a strip that holds a text, an image, a button and, in message bar mode, a close button,
 * and turns clicks on them into messages for its owner. The setters store content and ask for a
 * new layout; AdjustLayout then works out one rectangle for each element, and painting, hit
 * testing, tooltips and the screen reader methods all read those rectangles, where an empty one
 * means the element is not there. The rectangles of links are the exception: they are made while
 * the text is painted, so a link can be hit only after a paint. Mouse handlers keep a hot and a
 * pressed part, each with a link number, and act when the release matches the press.
 */
#include "bars/ZynCaptionBar.h"

#include <algorithm>

#include "bars/toolbars/ZynToolBar.h"
#include "controls/ZynToolTipCtrl.h"
#include "controls/ZynTooltipFactory.h"
#include "core/ZynCommonTools.h"
#include "core/ZynMessages.h"
#include "core/ZynUILanguageManager.h"
#include "drawing/ReadableColor.h"
#include "drawing/ZynGdiPainter.h"
#include "drawing/ZynGlyphImages.h"
#include "drawing/ZynMemoryDC.h"
#include "frames/ZynLibraryFrame.h"
#include "platform/gdi/TextOrder.h"
#include "theme/ZynVisualManager.h"

IMPLEMENT_DYNCREATE(CZynCaptionBar, CZynControlBar)

BEGIN_MESSAGE_MAP(CZynCaptionBar, CZynControlBar)
ON_WM_CREATE()
ON_WM_ERASEBKGND()
ON_WM_SIZE()
ON_WM_SYSCOLORCHANGE()
ON_WM_NCCALCSIZE()
ON_WM_NCPAINT()
ON_WM_LBUTTONDOWN()
ON_WM_LBUTTONUP()
ON_WM_MOUSEMOVE()
ON_WM_MOUSELEAVE()
ON_WM_RBUTTONUP()
ON_WM_DESTROY()
ON_WM_SETCURSOR()
ON_MESSAGE(WM_SETFONT, &CZynCaptionBar::OnSetFont)
ON_MESSAGE(WM_GETFONT, &CZynCaptionBar::OnGetFont)
ON_MESSAGE(WM_DPICHANGED_AFTERPARENT, &CZynCaptionBar::OnDpiChanged)
ON_REGISTERED_MESSAGE(ZYLM_UPDATETOOLTIPS, &CZynCaptionBar::OnUpdateToolTips)
ON_REGISTERED_MESSAGE(ZYLM_CHANGEVISUALMANAGER, &CZynCaptionBar::OnChangeVisualManager)
ON_NOTIFY_EX_RANGE(TTN_NEEDTEXTW, 0, 0xFFFF, &CZynCaptionBar::OnNeedTipText)
END_MESSAGE_MAP()

namespace
{

// RDW_UPDATENOW paints before the call returns. A pressed look is therefore on the screen before a
// command runs, and the link rectangles are up to date right after the redraw.
constexpr UINT RedrawNow = RDW_INVALIDATE | RDW_ERASE | RDW_UPDATENOW;
constexpr TCHAR LinkMark = 7;
constexpr TCHAR BoldMark = 8;
constexpr int ArrowRoom = 10; // of a drop-down button; the same at both ends of a message's button
constexpr int DefaultSpace = 4;
constexpr int ToolTipWidth = 640;

}

// The bar owns the bitmap given to SetBitmap, so the caller must not delete it.
CZynCaptionBar::~CZynCaptionBar()
{
    if (m_hBitmap)
        DeleteObject(m_hBitmap);
}

// A height of -1 lets AdjustLayout work the height out from the content; another value fixes it.
BOOL CZynCaptionBar::Create(DWORD style, CWnd* parentWnd, UINT id, int height, BOOL isMessageBarMode)
{
    // The mode has to be set before the window exists, because OnNcCalcSize already reads it while
    // the window is being created.
    m_nFixedHeight = height;
    m_bMessageBarMode = isMessageBarMode;
    // The alignment is taken from the caller's style before CBRS_TOP is added, or the added bit
    // would end up in it.
    SetBarAlignment(style & CBRS_ALIGN_ANY);
    style |= CBRS_TOP;
    const DWORD options = isMessageBarMode ? DWORD(ZYN_BAR_CLOSE) : 0;
    if (!CZynControlBar::Create(style, CRect(0, 0, 0, 0), parentWnd, id, options))
        return FALSE;
    // A library frame has to know the bar to lay it out. Without one, a dialog that is the main
    // window marks the whole application as a dialog application.
    if (auto* frame = CZynLibraryFrame::Of(parentWnd))
        frame->AddControlBar(this, TRUE);
    else if (parentWnd->IsKindOf(RUNTIME_CLASS(CDialog)) && parentWnd == AfxGetMainWnd())
        CZynCommonTools::m_bDialogApp = TRUE;
    return TRUE;
}

int CZynCaptionBar::OnCreate(LPCREATESTRUCT createStruct)
{
    if (CZynControlBar::OnCreate(createStruct) == -1)
        return -1;
    // Scaling needs the window for its DPI, so this cannot be done in Create before the window is
    // there.
    UpdateMetrics();
    CreateToolTip();
    SetWindowText(u"Caption Bar");
    return 0;
}

void CZynCaptionBar::OnDestroy()
{
    CZynTooltipFactory::DeleteToolTip(m_pToolTip);
    CZynControlBar::OnDestroy();
}

int CZynCaptionBar::Scale(int value) const
{
    return CZynCommonTools::ScaleByDpi(value, this);
}

void CZynCaptionBar::UpdateMetrics()
{
    m_nBorderSize = m_nMargin = m_nSpacing = Scale(DefaultSpace);
}

// --- Content

void CZynCaptionBar::SetText(const CString& text, int alignment)
{
    // Read before m_strText is replaced; it decides below whether the frame has to make room.
    const BOOL hadText = !m_strText.IsEmpty();
    m_strText = text;
    m_nTextAlignment = alignment;

    m_arRuns.clear();
    Run run;
    // Stores the current run, unless it is empty, and starts one of the given kind. As empty runs
    // are dropped, two marks in a row leave no link behind and do not shift the numbers of later
    // links.
    const auto endRun = [&](RunKind next) {
        if (!run.m_strText.IsEmpty())
            m_arRuns.push_back(run);
        run = Run{CString(), next};
    };
    // A mark opens a run when the current one is plain; inside a link or bold run either mark
    // closes it, so runs do not nest. "See ", mark 7, "help", mark 7, " now" gives a plain, a link
    // and a plain run.
    for (int i = 0; i < text.GetLength(); ++i) {
        const TCHAR ch = text[i];
        if (ch != LinkMark && ch != BoldMark)
            run.m_strText += ch;
        else if (run.m_kind != PlainRun)
            endRun(PlainRun);
        else
            endRun(ch == LinkMark ? LinkRun : BoldRun);
    }
    // Stores what follows the last mark. A run that was opened and not closed reaches to the end
    // of the text.
    endRun(PlainRun);

    if (!GetSafeHwnd())
        return;
    // A bar that already has a height and showed text keeps its place in the frame, so it is laid
    // out and repainted on its own. Otherwise the frame must be asked to make room.
    if (m_nHeight > 0 && hadText) {
        AdjustLayout();
        RedrawWindow(nullptr, nullptr, RedrawNow);
    } else {
        AdjustSizeImmediate();
    }
}

// The text without its marks, used for measuring, for the tooltip and as the value that screen
// readers get.
CString CZynCaptionBar::GetPlainText() const
{
    CString text;
    for (const Run& run : m_arRuns)
        text += run.m_strText;
    return text;
}

CString CZynCaptionBar::GetLinkText(int link) const
{
    // The count goes down at link runs alone, since the kind is tested first. With the runs plain,
    // link, bold, link, number 1 is lowered to 0 at the first link and matches at the second. A
    // number that is negative or too high gives an empty string.
    for (const Run& run : m_arRuns)
        if (run.m_kind == LinkRun && link-- == 0)
            return run.m_strText;
    return CString();
}

void CZynCaptionBar::SetImage(UINT image, int index, CSize imageSize, int alignment)
{
    // Also deletes a bitmap set earlier, so that the bar has one image source at a time.
    RemoveImage();
    m_nImageIndex = index;
    m_nImageAlignment = alignment;
    // With a size the resource is a strip of images from which the index picks one; with a size of
    // 0 by 0 the whole resource is one image.
    if (imageSize != CSize(0, 0)) {
        m_Images.m_sizeImage = imageSize;
        m_Images.Load(image);
    } else if (m_Images.Load(image)) {
        m_Images.SetSingleImage();
    }
    CZynCommonTools::GetScaledImageSize(m_Images, this);
    AdjustSizeImmediate();
}

// Takes over the handle: RemoveImage or the destructor deletes it. It must not be the handle the
// bar already holds, since that one is deleted before the new one is stored.
void CZynCaptionBar::SetBitmap(HBITMAP bitmap, BOOL stretch, int alignment)
{
    RemoveImage();
    m_hBitmap = bitmap;
    m_bStretchImage = stretch;
    m_nImageAlignment = alignment;
    AdjustSizeImmediate();
}

// Drops the image without a new layout or repaint, which is left to the caller. Stretching is
// switched off too, so it does not carry over to the next image.
void CZynCaptionBar::RemoveImage()
{
    if (m_hBitmap)
        DeleteObject(m_hBitmap);
    m_hBitmap = nullptr;
    m_Images.Clear();
    m_bStretchImage = FALSE;
}

void CZynCaptionBar::SetImageToolTip(const CString& toolTip, const CString& description)
{
    m_strImageToolTip = toolTip;
    m_strImageDescription = description;
    UpdateToolTipRects();
}

// An empty text means no button, as it gets no width in the layout. With a command of 0 the button
// is shown, but pressing it sends nothing.
void CZynCaptionBar::SetButton(const CString& text, UINT cmd, int alignment, BOOL dropDown)
{
    m_strButton = text;
    m_uiBtnCmd = cmd;
    m_nButtonAlignment = alignment;
    m_bButtonDropDown = dropDown;
    AdjustSizeImmediate();
}

void CZynCaptionBar::SetButtonToolTip(const CString& toolTip, const CString& description)
{
    m_strButtonToolTip = toolTip;
    m_strButtonDescription = description;
    UpdateToolTipRects();
}

void CZynCaptionBar::EnableButton(BOOL enable)
{
    if (m_bButtonEnabled == enable)
        return;
    m_bButtonEnabled = enable;
    // The layout also clears the hot and pressed parts, so a button disabled under the mouse does
    // not stay lit.
    AdjustLayout();
    if (GetSafeHwnd())
        Invalidate();
}

void CZynCaptionBar::RemoveButton()
{
    SetButton(CString(), 0);
}

void CZynCaptionBar::SetMargin(int margin)
{
    m_nMargin = margin;
    AdjustSizeImmediate();
}

// A bitmap goes before the image strip and counts in its own pixels whatever the DPI, whereas the
// strip was scaled when it was set.
CSize CZynCaptionBar::GetImageSize() const
{
    if (m_hBitmap) {
        BITMAP bitmap = {};
        ::GetObjectW(m_hBitmap, sizeof(bitmap), &bitmap);
        return CSize(bitmap.bmWidth, std::abs(bitmap.bmHeight));
    }
    return m_Images.GetCount() > 0 ? m_Images.GetImageSize(TRUE, const_cast<CZynCaptionBar*>(this)) : CSize(0, 0);
}

CWnd* CZynCaptionBar::GetCommandTarget()
{
    CWnd* owner = GetOwner();
    return owner ? owner : GetParent();
}

// --- Layout

void CZynCaptionBar::AdjustSizeImmediate(BOOL)
{
    if (!GetSafeHwnd())
        return;
    // The frame's layout asks CalcFixedLayout for the new height and may resize the bar.
    if (CFrameWnd* frame = GetTopLevelFrame())
        frame->RecalcLayout(TRUE);
    // Still needed after the frame's layout: there may be no frame, and a bar whose size stays the
    // same gets no WM_SIZE.
    AdjustLayout();
    Invalidate();
}

CSize CZynCaptionBar::CalcFixedLayout(BOOL, BOOL)
{
    // The height is a result of the layout, so that has to run first. The width is larger than a
    // bar gets, which makes it fill its row.
    AdjustLayout();
    return CSize(32767, m_nHeight);
}

// Returns the font that was selected before; the caller has to select it back.
CFont* CZynCaptionBar::SelectBarFont(CDC* dc)
{
    return m_hFont ? dc->SelectObject(CFont::FromHandle(m_hFont))
                   : dc->SelectObject(CZynCommonTools::GetRegularFont(this));
}

// A font set with WM_SETFONT serves plain runs only. Links and bold runs take the shared
// underlined and bold fonts.
CFont* CZynCaptionBar::GetRunFont(const Run& run)
{
    if (run.m_kind == LinkRun)
        return CZynCommonTools::GetUnderlineFont(this);
    if (run.m_kind == BoldRun)
        return CZynCommonTools::GetBoldFont(this);
    return m_hFont ? CFont::FromHandle(m_hFont) : CZynCommonTools::GetRegularFont(this);
}

CSize CZynCaptionBar::GetTextSize(CDC* dc, const CString& text)
{
    // A single plain run is measured in the font now selected in the DC, so the caller must select
    // the bar's font first. OnDrawText makes the same test, and the two must agree, or the text
    // would be drawn at another width than was measured.
    if (m_arRuns.size() < 2 && (m_arRuns.empty() || m_arRuns.front().m_kind == PlainRun))
        return text.IsEmpty() ? CSize(0, 0) : dc->GetTextExtent(text);
    // Runs stand side by side: widths add up and the tallest sets the height, so runs of 60 by 16
    // and 40 by 18 give 100 by 18.
    CSize size(0, 0);
    for (const Run& run : m_arRuns) {
        CFont* oldFont = dc->SelectObject(GetRunFont(run));
        const CSize runSize = dc->GetTextExtent(run.m_strText);
        dc->SelectObject(oldFont);
        size.cx += runSize.cx;
        size.cy = std::max(size.cy, runSize.cy);
    }
    return size;
}

// What is left of the bar while it is laid out, and what has to share its middle.
struct CZynCaptionBar::Room {
    CRect area;
    int left;
    int right;
    int spacing;
    std::vector<CRect*> centered = {};

    // Takes the width from the left or right end of what is left. With left 4, right 496 and
    // spacing 4, a left element of 100 gets 4 to 104 and moves left to 108; a right one of 80 gets
    // 416 to 496 and moves right to 412. A centred rectangle gets just its width here and is kept
    // by address, so it must outlive this object.
    void Place(CRect& rect, int width, int alignment)
    {
        rect.left = left;
        if (alignment == ALIGN_LEFT)
            left += width + spacing;
        else if (alignment == ALIGN_RIGHT)
            rect.left = right - width, right = rect.left - spacing;
        else
            centered.push_back(&rect);
        rect.right = rect.left + width;
    }

    void PlaceCentered()
    {
        // Starts at minus one spacing because there is one gap fewer than there are elements.
        // Widths of 100 and 60 with spacing 4 make 164; in an area from 0 to 500 the group starts
        // at 168, with the second element at 272.
        int width = -spacing;
        for (const CRect* rect : centered)
            width += rect->Width() + spacing;
        // The group is centred in the whole area and not in the remaining gap, but never starts
        // over the elements placed at the left. An overlap at the right is settled by FitElements.
        int x = std::max(left, int(area.left + area.right - width) / 2);
        for (CRect* rect : centered) {
            rect->MoveToX(x);
            x = rect->right + spacing;
        }
    }
};

void CZynCaptionBar::AdjustLayout()
{
    if (!GetSafeHwnd())
        return;
    // The parts are about to move, so what was hot or pressed may no longer be under the mouse.
    // The link rectangles stay as they were until OnDrawText makes them again.
    m_hot = m_pressed = NoPart;
    m_nHotLink = m_nPressedLink = -1;

    CClientDC dc(nullptr);
    CFont* oldFont = SelectBarFont(&dc);
    TEXTMETRIC metrics;
    dc.GetTextMetrics(&metrics);
    const CSize textSize = GetTextSize(&dc, GetPlainText());
    int buttonWidth = 0;
    if (!m_strButton.IsEmpty()) {
        // OnDrawButton takes the same amounts off again, so change both together. A text of 50
        // with spacing 4, in a message bar and with an arrow, gives 50 + 8 + 20 + 10 = 88.
        buttonWidth = dc.GetTextExtent(m_strButton).cx + 2 * m_nSpacing;
        if (m_bMessageBarMode)
            buttonWidth += 2 * Scale(ArrowRoom);
        if (IsButtonDropDown())
            buttonWidth += Scale(ArrowRoom);
    }
    dc.SelectObject(oldFont);

    const CSize imageSize = GetImageSize();
    const int messageMargin = m_bMessageBarMode ? Scale(Theme().GetCaptionBarMargin()) : 0;
    if (m_nFixedHeight != -1) {
        m_nHeight = m_nFixedHeight;
    } else {
        // In a message bar with a text height of 16, a theme margin of 3, a button and 2 pixels of
        // air, the line needs 24. With a bar margin of 4 and an image no taller than that, the
        // height is 32 here and 38 after the theme margins below.
        const int line = metrics.tmHeight + Scale(2) + (m_strButton.IsEmpty() ? 0 : 2 * messageMargin);
        m_nHeight = std::max(int(imageSize.cy), line) + 2 * m_nMargin + (m_bMessageBarMode ? 0 : m_nBorderSize);
    }
    // This comes on top of a fixed height too: 30 with a theme margin of 3 makes a message bar 36
    // high.
    m_nHeight += 2 * messageMargin;

    CRect areaRect;
    GetClientRect(areaRect);
    // Takes the close button's room off the area, so it has to come before the other elements are
    // placed.
    PlaceCloseButton(areaRect);

    Room room{areaRect, int(areaRect.left) + m_nMargin, int(areaRect.right) - m_nMargin, m_nSpacing};
    // An element that is not placed below must stay empty, as the other methods take an empty
    // rectangle for an absent element.
    for (CRect* rect : {&m_rectImage, &m_rectText, &m_rectButton})
        rect->SetRectEmpty();

    // What stands left of a centred image would be torn from it.
    const BOOL imageCentered = HasImage() && m_nImageAlignment == ALIGN_CENTER;
    const auto alignmentOf = [&](int alignment) {
        return imageCentered && alignment == ALIGN_LEFT ? int(ALIGN_CENTER) : alignment;
    };
    const auto placeText = [&] { room.Place(m_rectText, textSize.cx, alignmentOf(m_nTextAlignment)); };
    const auto placeButton = [&] {
        if (buttonWidth > 0)
            room.Place(m_rectButton, buttonWidth, alignmentOf(m_nButtonAlignment));
    };
    if (HasImage())
        room.Place(m_rectImage, imageSize.cx, m_nImageAlignment);
    // The order of the calls decides who stands nearer to the edge. In a message bar without
    // right-aligned parts the text comes first and the button follows it; otherwise the button
    // takes the outer place and the text stands further in.
    if (m_bMessageBarMode && m_nTextAlignment != ALIGN_RIGHT && m_nButtonAlignment != ALIGN_RIGHT) {
        placeText();
        placeButton();
    } else {
        placeButton();
        placeText();
    }
    // Has to wait until the left elements are placed, since they set the leftmost start of the
    // group.
    room.PlaceCentered();

    if (HasImage()) {
        const int free = areaRect.Height() - int(imageSize.cy);
        // An image taller than the area is centred so that it loses the same at both ends: with 6
        // pixels too many it starts 3 above the area. One that fits is centred in a message bar
        // and hangs at the margin elsewhere.
        m_rectImage.top = areaRect.top + (free < 0 || m_bMessageBarMode ? free / 2 : m_nMargin);
        // Stretching changes the height only; the width stays that of the image.
        m_rectImage.bottom = m_bStretchImage ? areaRect.bottom - m_nMargin : m_rectImage.top + imageSize.cy;
    }
    if (buttonWidth > 0) {
        m_rectButton.top = areaRect.top;
        m_rectButton.bottom = areaRect.bottom;
        m_rectButton.DeflateRect(0, messageMargin / 2);
    }
    m_rectText.top = areaRect.top + (areaRect.Height() - textSize.cy) / 2;
    m_rectText.bottom = m_rectText.top + textSize.cy;
    FitElements(areaRect);

    // The text was placed at its full width, so a smaller one means that FitElements cut it. The
    // tooltip then offers the whole text.
    m_bTextTruncated = m_rectText.Width() < textSize.cx;
    UpdateToolTipRects();
}

void CZynCaptionBar::PlaceCloseButton(CRect& areaRect)
{
    // Stays empty outside message bar mode, which keeps the close button from being drawn, hit or
    // reported to screen readers.
    m_rectClose.SetRectEmpty();
    if (!m_bMessageBarMode)
        return;
    const int space = Scale(DefaultSpace);
    const CSize size = CZynGlyphImages::GetSize() + CSize(2 * space, 2 * space);
    const BOOL framed = Theme().IsCaptionBarMessageFramed();
    // With a space of 4, a glyph 9 wide and an area ending at 500, a framed theme puts the button
    // at 479 to 496 in the top corner. Other themes put it at 475 to 492, centred in height.
    m_rectClose.right = areaRect.right - space - (framed ? 0 : space);
    m_rectClose.left = m_rectClose.right - size.cx;
    m_rectClose.top = areaRect.top + (framed ? space : (areaRect.Height() - int(size.cy)) / 2);
    m_rectClose.bottom = m_rectClose.top + size.cy;
    // What is left for the other elements ends at the button and is then drawn in by the space on
    // all four sides.
    areaRect.right = m_rectClose.left;
    areaRect.DeflateRect(space, space);
}

// Where there is too little room the text gives way first, then the button, then the image.
void CZynCaptionBar::FitElements(const CRect& areaRect)
{
    const CRect innerRect(areaRect.left + m_nMargin, areaRect.top, areaRect.right - m_nMargin, areaRect.bottom);
    // An image is dropped as a whole when it crosses a margin; it is not cut.
    if (m_rectImage.left < innerRect.left || m_rectImage.right > innerRect.right)
        m_rectImage.SetRectEmpty();

    // The button is first pushed left to fit, and dropped if it then crosses the left margin or
    // touches the image.
    if (m_rectButton.right > innerRect.right)
        m_rectButton.MoveToX(innerRect.right - m_rectButton.Width());
    CRect overlapRect;
    if (m_rectButton.left < innerRect.left || overlapRect.IntersectRect(m_rectButton, m_rectImage))
        m_rectButton.SetRectEmpty();

    m_rectText.left = std::max(m_rectText.left, innerRect.left);
    m_rectText.right = std::min(m_rectText.right, innerRect.right);
    // The text keeps the side on which it starts. A text from 40 to 300 with a button at 250 and
    // spacing 4 ends at 246; one that starts at 20 with an image from 4 to 36 begins at 40.
    for (const CRect& rect : {m_rectImage, m_rectButton}) {
        if (rect.IsRectEmpty() || rect.right <= m_rectText.left || rect.left >= m_rectText.right)
            continue;
        if (rect.left > m_rectText.left)
            m_rectText.right = rect.left - m_nSpacing;
        else
            m_rectText.left = rect.right + m_nSpacing;
    }
    // Keeps the width from going negative. A text without room ends up empty, and DoPaint skips
    // it.
    m_rectText.right = std::max(m_rectText.left, m_rectText.right);
}

void CZynCaptionBar::OnNcCalcSize(BOOL, NCCALCSIZE_PARAMS* lpncsp)
{
    if (m_bMessageBarMode)
        return;
    // These two strips become the non-client area that DoNcPaint fills. The first rectangle stands
    // at the same place in both forms of this message, so the flag need not be looked at.
    lpncsp->rgrc[0].top += m_nBorderSize;
    lpncsp->rgrc[0].bottom -= m_nBorderSize;
}

void CZynCaptionBar::OnSize(UINT type, int cx, int cy)
{
    CZynControlBar::OnSize(type, cx, cy);
    AdjustLayout();
    Invalidate();
}

LRESULT CZynCaptionBar::OnSetFont(WPARAM wParam, LPARAM)
{
    // The handle is only kept, not owned, so the sender has to keep the font alive while the bar
    // uses it.
    m_hFont = HFONT(wParam);
    AdjustSizeImmediate();
    return 0;
}

LRESULT CZynCaptionBar::OnGetFont(WPARAM, LPARAM)
{
    return LRESULT(m_hFont);
}

LRESULT CZynCaptionBar::OnDpiChanged(WPARAM, LPARAM)
{
    const LRESULT result = Default();
    UpdateMetrics();
    CZynCommonTools::GetScaledImageSize(m_Images, this);
    if (m_pToolTip && m_pToolTip->GetSafeHwnd())
        m_pToolTip->SetMaxTipWidth(Scale(ToolTipWidth));
    // The size may be the same as before, so SWP_FRAMECHANGED is needed to have OnNcCalcSize run
    // again with the new border size.
    SetWindowPos(nullptr, 0, 0, 0, 0, SWP_FRAMECHANGED | SWP_NOMOVE | SWP_NOSIZE | SWP_NOZORDER | SWP_NOACTIVATE);
    AdjustLayout();
    return result;
}

void CZynCaptionBar::ReloadImages()
{
    constexpr DWORD HighContrastImages = 0x10;
    if (SystemInfo().m_dwImageOptions & HighContrastImages)
        m_Images.Reload();
}

void CZynCaptionBar::OnSysColorChange()
{
    CZynControlBar::OnSysColorChange();
    ReloadImages();
}

LRESULT CZynCaptionBar::OnChangeVisualManager(WPARAM, LPARAM)
{
    ReloadImages();
    AdjustLayout(); // themes differ in their margins
    Invalidate();
    return 0;
}

// --- Painting

COLORREF CZynCaptionBar::GetTextColor()
{
    return m_clrText == NoColor ? Theme().GetCaptionBarTextColor(this) : m_clrText;
}

COLORREF CZynCaptionBar::GetLinkColor()
{
    // Two special values are told apart for links: UnsetColor takes the theme's link colour, while
    // NoColor makes OnDrawText use the colour of the text around the link.
    return m_clrLink == UnsetColor ? Theme().GetUrlLinkColor(this, FALSE) : m_clrLink;
}

void CZynCaptionBar::DoPaint(CDC* paintDC)
{
    CZynMemoryDC memoryDC(*paintDC, this);
    CDC* dc = &memoryDC.GetDC();
    CRect clientRect;
    GetClientRect(clientRect);
    OnDrawBackground(dc, clientRect);

    CFont* oldFont = SelectBarFont(dc);
    dc->SetBkMode(TRANSPARENT);
    dc->SetTextColor(GetTextColor());
    if (!m_rectButton.IsRectEmpty()) {
        CRect insideRect = clientRect, buttonRect;
        insideRect.DeflateRect(0, 1);
        // The button keeps a pixel clear at the top and bottom of the bar, and is cut where the
        // bar is lower than the layout expected.
        if (buttonRect.IntersectRect(m_rectButton, insideRect))
            OnDrawButton(dc, buttonRect, m_strButton, m_bButtonEnabled);
    }
    dc->SetTextColor(GetTextColor());
    // Cleared even when there is no room for the text, so that no link of an earlier paint can
    // still be hit.
    m_arLinkRects.clear();
    if (!m_rectText.IsRectEmpty()) {
        // A colour set for the bar is used as it is. This must come before OnDrawText, which reads
        // its text colour from the DC.
        if (m_clrText == NoColor)
            KeepTextReadable(dc, m_rectText);
        OnDrawText(dc, m_rectText, GetPlainText());
    }
    if (!m_rectImage.IsRectEmpty())
        OnDrawImage(dc, m_rectImage);

    if (!m_rectClose.IsRectEmpty()) {
        CZynVisualManager* manager = CZynVisualManager::GetInstance();
        const BOOL pressed = m_pressed == ClosePart, hot = m_hot == ClosePart;
        COLORREF glyphColor = GetTextColor();
        // A framed theme draws the button's face at all times, others only while it is hot or
        // pressed. Without a colour from the theme the glyph falls back to the text colour.
        if (manager->IsCaptionBarMessageFramed() || hot || pressed)
            glyphColor = manager->DrawCaptionBarMessageButton(dc, this, m_rectClose, pressed, hot, FALSE, FALSE, FALSE);
        if (glyphColor == NoColor)
            glyphColor = GetTextColor();
        manager->DrawCaptionBarCloseGlyph(dc, this, m_rectClose, pressed, hot, glyphColor);
        manager->DrawCaptionBarMessageButtonBorder(dc, this, m_rectClose, pressed, hot, FALSE, FALSE, FALSE);
    }
    dc->SelectObject(oldFont);
}

void CZynCaptionBar::OnDrawBackground(CDC* dc, CRect rect)
{
    CZynVisualManager* manager = CZynVisualManager::GetInstance();
    manager->DrawBarBackground(dc, this, rect, rect);
    if (!m_bMessageBarMode)
        return;
    const int margin = Scale(manager->GetCaptionBarMargin());
    rect.DeflateRect(margin, margin);
    // The framed message area stops short of the close button, which needs the rectangle set by
    // the last layout.
    if (manager->IsCaptionBarMessageFramed())
        rect.right = m_rectClose.left - Scale(DefaultSpace);
    manager->DrawCaptionBarMessageArea(dc, this, rect);
}

void CZynCaptionBar::OnDrawText(CDC* dc, CRect rect, const CString& text)
{
    constexpr UINT format = DT_SINGLELINE | DT_VCENTER | DT_NOPREFIX | DT_END_ELLIPSIS;
    if (m_arRuns.size() < 2 && (m_arRuns.empty() || m_arRuns.front().m_kind == PlainRun)) {
        dc->DrawText(text, rect, format);
        return;
    }
    const COLORREF textColor = dc->GetTextColor();
    int ends = 0; // left and right of a line whose runs change places in a mirrored window
    if (platform::ReadsAgainstLayout(dc->GetSafeHdc(), text.GetString())) {
        // The sum of both ends of the line, used to flip a run within it. In a rectangle from 10
        // with runs of 60 and 40 it is 120, so the first run moves from 10 to 70 over to 50 to
        // 110, and the second from 70 to 110 over to 10 to 50.
        ends = 2 * rect.left;
        for (const Run& run : m_arRuns) {
            CFont* oldFont = dc->SelectObject(GetRunFont(run));
            ends += dc->GetTextExtent(run.m_strText).cx;
            dc->SelectObject(oldFont);
        }
        // A line wider than its rectangle is flipped within the rectangle instead, so no run lands
        // outside.
        ends = std::min(ends, int(rect.left + rect.right));
    }
    CRect lineRect = rect;
    for (const Run& run : m_arRuns) {
        const BOOL link = run.m_kind == LinkRun;
        // Each link drawn so far has added one rectangle, so their count is the number of the link
        // being drawn.
        const BOOL hot = link && m_hot == LinkPart && m_nHotLink == int(m_arLinkRects.size());
        CFont* oldFont = dc->SelectObject(GetRunFont(run));
        lineRect.right = std::min(lineRect.left + dc->GetTextExtent(run.m_strText).cx, rect.right);
        CRect runRect = lineRect;
        if (ends)
            runRect = CRect(ends - lineRect.right, rect.top, ends - lineRect.left, rect.bottom);
        if (hot) // its underline goes
            SelectBarFont(dc);
        dc->SetTextColor(!link || m_clrLink == NoColor ? textColor // as it can be read here
                         : m_clrLink == UnsetColor     ? ReadableColor(dc, runRect, GetLinkColor())
                                                       : GetLinkColor());
        // A link without room still adds an empty rectangle below. Otherwise the numbers of the
        // rectangles would no longer match those of GetLinkText and of the message sent to the
        // owner.
        const bool isSeen = lineRect.left < rect.right;
        if (isSeen)
            dc->DrawText(run.m_strText, runRect, format);
        dc->SelectObject(oldFont);
        if (link)
            m_arLinkRects.push_back(isSeen ? runRect : CRect(0, 0, 0, 0));
        lineRect.left = lineRect.right;
    }
    dc->SetTextColor(textColor);
}

void CZynCaptionBar::OnDrawImage(CDC* dc, CRect rect)
{
    if (m_hBitmap) {
        CDC sourceDC;
        sourceDC.CreateCompatibleDC(dc);
        const CSize size = GetImageSize();
        // The bitmap must be selected out again afterwards, because GDI does not delete a bitmap
        // that is still selected into a DC.
        HGDIOBJ old = ::SelectObject(sourceDC, m_hBitmap);
        const int oldMode = dc->SetStretchBltMode(HALFTONE);
        dc->StretchBlt(rect.left, rect.top, rect.Width(), rect.Height(), &sourceDC, 0, 0, size.cx, size.cy, SRCCOPY);
        dc->SetStretchBltMode(oldMode);
        ::SelectObject(sourceDC, old);
        return;
    }
    const int align = m_bStretchImage ? CZynImageStrip::AlignStretch : CZynImageStrip::AlignNear;
    // A negative index draws the first image.
    m_Images.DrawEx(dc, rect, std::max(0, m_nImageIndex), align, align);
}

void CZynCaptionBar::OnDrawButton(CDC* dc, CRect rect, const CString& button, BOOL enabled)
{
    CZynVisualManager* manager = CZynVisualManager::GetInstance();
    const BOOL pressed = m_pressed == ButtonPart, hot = m_hot == ButtonPart;
    const COLORREF oldColor = dc->GetTextColor();
    COLORREF clr =
        manager->DrawCaptionBarMessageButton(dc, this, rect, pressed, hot, !enabled, m_bButtonDropDown, FALSE);
    // Without a colour from the theme, a disabled button is greyed and an enabled one takes the
    // text colour, adapted to the background unless the bar has a colour of its own.
    if (clr == NoColor) {
        clr = enabled ? oldColor : SystemInfo().m_clrGrayText;
        if (enabled && m_clrText == NoColor)
            clr = ReadableColor(dc, rect, clr); // as the text beside it
    }
    dc->SetTextColor(clr);

    CRect textRect = rect;
    // Undoes what AdjustLayout added: a message bar button of 88 with an arrow loses 14 at each
    // end and 10 for the arrow, which leaves the 50 of its text.
    textRect.DeflateRect(m_nSpacing + (m_bMessageBarMode ? Scale(ArrowRoom) : 0), 0);
    if (IsButtonDropDown())
        textRect.right -= Scale(ArrowRoom);
    dc->DrawText(button, textRect, DT_SINGLELINE | DT_VCENTER | DT_END_ELLIPSIS);

    if (IsButtonDropDown()) {
        const CRect arrowRect(textRect.right, rect.top, textRect.right + Scale(ArrowRoom), rect.bottom);
        // With an arrow room of 10 this is 2: the triangle is 4 wide, from one pixel above the
        // middle to one below it.
        const int half = std::max(2, Scale(ArrowRoom) / 4);
        const CPoint middlePoint = arrowRect.CenterPoint();
        const POINT points[] = {{middlePoint.x - half, middlePoint.y - half / 2},
                                {middlePoint.x + half, middlePoint.y - half / 2},
                                {middlePoint.x, middlePoint.y - half / 2 + half}};
        CBrush brush(SystemInfo().IsHighContrastMode() ? SystemInfo().m_clrWindowText : clr);
        CPen pen(PS_SOLID, 1, SystemInfo().IsHighContrastMode() ? SystemInfo().m_clrWindowText : clr);
        CBrush* oldBrush = dc->SelectObject(&brush);
        CPen* oldPen = dc->SelectObject(&pen);
        dc->Polygon(points, 3);
        // The pen and brush are local and must be out of the DC before they are destroyed.
        dc->SelectObject(oldPen);
        dc->SelectObject(oldBrush);
    }
    if (enabled && m_uiBtnCmd != 0)
        manager->DrawCaptionBarMessageButtonBorder(dc, this, rect, pressed, hot, FALSE, m_bButtonDropDown, FALSE);
    dc->SetTextColor(oldColor);
}

void CZynCaptionBar::OnNcPaint()
{
    CWindowDC dc(this);
    DoNcPaint(&dc);
}

void CZynCaptionBar::DoNcPaint(CDC* dc)
{
    if (m_bMessageBarMode)
        return;
    CRect windowRect;
    GetWindowRect(windowRect);
    // A window DC has its origin at the window's corner, so the screen rectangle is moved there.
    windowRect.OffsetRect(-windowRect.TopLeft());
    CRect topRect = windowRect, bottomRect = windowRect;
    topRect.bottom = topRect.top + m_nBorderSize;
    bottomRect.top = bottomRect.bottom - m_nBorderSize;
    OnDrawBorder(dc, bottomRect);
    OnDrawBorder(dc, topRect);
}

void CZynCaptionBar::OnDrawBorder(CDC* dc, CRect rect)
{
    // Widened so that the left and right ends lie outside the window and are clipped.
    rect.InflateRect(2, 0);
    Theme().DrawCaptionBarButton(dc, this, rect, m_clrBorder, m_bFlatBorder);
}

// --- Mouse

CZynCaptionBar::Part CZynCaptionBar::HitTest(CPoint point, int* link) const
{
    // The link number is -1 for a part that is not a link, so callers can compare part and number
    // as a pair.
    if (link)
        *link = -1;
    // A disabled button is found as well; SetHot and OnLButtonDown are the ones that turn it down.
    if (HasButton() && m_rectButton.PtInRect(point))
        return ButtonPart;
    if (m_rectClose.PtInRect(point))
        return ClosePart;
    for (size_t i = 0; i < m_arLinkRects.size(); ++i) {
        if (!m_arLinkRects[i].PtInRect(point))
            continue;
        if (link)
            *link = int(i);
        return LinkPart;
    }
    return NoPart;
}

// Draws one part at once. The link number is checked because it may be older than the present
// rectangles, and the rectangle is copied because the paint refills the list it comes from.
void CZynCaptionBar::RedrawPart(Part part, int link)
{
    if (part == ButtonPart)
        RedrawWindow(m_rectButton, nullptr, RedrawNow);
    else if (part == ClosePart)
        RedrawWindow(m_rectClose, nullptr, RedrawNow);
    else if (part == LinkPart && link >= 0 && link < int(m_arLinkRects.size()))
        RedrawWindow(CRect(m_arLinkRects[size_t(link)]), nullptr, RedrawNow);
}

void CZynCaptionBar::SetHot(Part part, int link)
{
    if (part == ButtonPart && !m_bButtonEnabled)
        part = NoPart;
    if (part == m_hot && link == m_nHotLink)
        return;
    // Both fields change before the first redraw. As RedrawPart paints at once, the part being
    // left would otherwise be drawn hot again. Moving from one link to another changes the number
    // only, and both get redrawn.
    const Part before = std::exchange(m_hot, part);
    const int linkBefore = std::exchange(m_nHotLink, link);
    RedrawPart(before, linkBefore);
    RedrawPart(m_hot, m_nHotLink);
}

void CZynCaptionBar::OnLButtonDown(UINT flags, CPoint point)
{
    // The base class may destroy the window, and the object with it, so the handle is kept in a
    // local and tested before a member is touched.
    HWND hwnd = m_hWnd;
    CZynControlBar::OnLButtonDown(flags, point);
    if (!::IsWindow(hwnd))
        return;
    m_pressed = HitTest(point, &m_nPressedLink);
    if (m_pressed == ButtonPart && !m_bButtonEnabled)
        m_pressed = NoPart;
    RedrawPart(m_pressed, m_nPressedLink);
    // A drop-down button acts on the press; the other parts wait for the release in OnLButtonUp.
    if (m_pressed != ButtonPart || !m_bButtonDropDown)
        return;
    PressButton(); // its menu runs meanwhile, and takes the button's release
    // The command may have destroyed the bar, and a layout or the mouse leaving may already have
    // cleared the pressed part.
    if (::IsWindow(hwnd) && m_pressed == ButtonPart) {
        m_pressed = NoPart;
        RedrawPart(ButtonPart);
    }
}

void CZynCaptionBar::OnLButtonUp(UINT flags, CPoint point)
{
    HWND hwnd = m_hWnd;
    CZynControlBar::OnLButtonUp(flags, point);
    if (!::IsWindow(hwnd))
        return;
    int link = -1;
    const Part part = HitTest(point, &link);
    // Cleared before anything is sent, since the receiver may hide or destroy the bar. Nothing of
    // the bar is read after the Press calls.
    const Part pressed = std::exchange(m_pressed, NoPart);
    const int pressedLink = std::exchange(m_nPressedLink, -1);
    RedrawPart(pressed, pressedLink);
    // Sliding off a part before the release cancels the click. Without a press both sides can be
    // NoPart with link -1, and then none of the cases below applies.
    if (part != pressed || link != pressedLink)
        return;
    if (pressed == ButtonPart)
        PressButton();
    else if (pressed == ClosePart)
        PressClose();
    else if (pressed == LinkPart)
        PressLink(link);
}

// Shared by the mouse and by screen readers, hence the test for a disabled button here as well.
void CZynCaptionBar::PressButton()
{
    if (m_uiBtnCmd != 0 && m_bButtonEnabled)
        GetCommandTarget()->SendMessage(WM_COMMAND, m_uiBtnCmd);
}

void CZynCaptionBar::PressClose()
{
    if (CanHideOnClose())
        Hide();
}

void CZynCaptionBar::PressLink(int link)
{
    // The owner gets the number of the link, counted from 0, which GetLinkText accepts, and the
    // bar itself.
    GetCommandTarget()->SendMessage(ZYLM_ON_CLICK_CAPTIONBAR_HYPERLINK, WPARAM(link), LPARAM(this));
}

void CZynCaptionBar::OnMouseMove(UINT flags, CPoint point)
{
    CZynControlBar::OnMouseMove(flags, point);
    // Windows reports the mouse leaving once per request, so OnMouseLeave resets the flag and the
    // next move asks again.
    if (!m_bTracked)
        m_bTracked = CZynCommonTools::TrackMouseLeave(this);
    int link = -1;
    const Part part = HitTest(point, &link);
    SetHot(part, link);
}

void CZynCaptionBar::OnMouseLeave()
{
    m_bTracked = FALSE;
    // Leaving the bar cancels a press; coming back with the mouse button still down does not
    // restore it.
    const Part pressed = std::exchange(m_pressed, NoPart);
    const int link = std::exchange(m_nPressedLink, -1);
    RedrawPart(pressed, link);
    SetHot(NoPart, -1);
}

void CZynCaptionBar::OnRButtonUp(UINT flags, CPoint point)
{
    if (CZynToolBar::m_bCustomizeMode) {
        CZynControlBar::OnRButtonUp(flags, point);
        return;
    }
    ClientToScreen(&point);
    OnShowControlBarMenu(GetCommandTarget(), point);
}

BOOL CZynCaptionBar::OnSetCursor(CWnd* window, UINT hitTest, UINT message)
{
    // WM_SETCURSOR carries no position, so the mouse is asked for it.
    CPoint point;
    ::GetCursorPos(&point);
    ScreenToClient(&point);
    if (HitTest(point) != LinkPart)
        return CZynControlBar::OnSetCursor(window, hitTest, message);
    ::SetCursor(::LoadCursorW(nullptr, IDC_HAND));
    return TRUE;
}

BOOL CZynCaptionBar::PreTranslateMessage(MSG* msg)
{
    // The tools are rectangles within this window, and the tooltip sees the mouse over them
    // through the messages passed on here.
    if (AfxGetSafeHwnd(m_pToolTip))
        m_pToolTip->RelayEvent(msg);
    return CZynControlBar::PreTranslateMessage(msg);
}

// --- Tooltips

void CZynCaptionBar::CreateToolTip()
{
    if (!CZynTooltipFactory::CreateToolTip(m_pToolTip, this, CZynTooltipFactory::CaptionBars))
        return;
    // The tools start without an area and without text: UpdateToolTipRects gives them their place
    // after each layout, and OnNeedTipText the text when it is asked for.
    for (UINT_PTR tool : {CloseTool, TextTool, ImageTool, ButtonTool})
        m_pToolTip->AddTool(this, LPSTR_TEXTCALLBACKW, CRect(0, 0, 0, 0), tool);
    m_pToolTip->SetMaxTipWidth(Scale(ToolTipWidth));
    UpdateToolTipRects();
}

void CZynCaptionBar::UpdateToolTipRects()
{
    if (!m_pToolTip || !m_pToolTip->GetSafeHwnd())
        return;
    // An empty rectangle switches a tool off. The text has a tip only while it is cut, the image
    // and the button only if a tip was set for them.
    const CRect noneRect(0, 0, 0, 0);
    m_pToolTip->SetToolRect(this, CloseTool, m_rectClose);
    m_pToolTip->SetToolRect(this, TextTool, m_bTextTruncated ? m_rectText : noneRect);
    m_pToolTip->SetToolRect(this, ImageTool, m_strImageToolTip.IsEmpty() ? noneRect : m_rectImage);
    m_pToolTip->SetToolRect(this, ButtonTool, m_strButtonToolTip.IsEmpty() ? noneRect : m_rectButton);
}

LRESULT CZynCaptionBar::OnUpdateToolTips(WPARAM wParam, LPARAM)
{
    // The parameter is a set of bits that tells which kinds of window should make their tooltips
    // anew.
    if (wParam & CZynTooltipFactory::CaptionBars)
        CreateToolTip();
    return 0;
}

BOOL CZynCaptionBar::OnNeedTipText(UINT, NMHDR* nmhdr, LRESULT* result)
{
    static CString shownTip; // the tooltip reads it after this call
    CString description;
    switch (nmhdr->idFrom) {
    case CloseTool: GetUILanguageManager()->LoadString(16032, shownTip, u"Close"); break;
    case TextTool: shownTip = GetPlainText(); break;
    case ImageTool:
        shownTip = m_strImageToolTip;
        description = m_strImageDescription;
        break;
    case ButtonTool:
        shownTip = m_strButtonToolTip;
        description = m_strButtonDescription;
        break;
    default: return FALSE;
    }
    // Only the library's own tooltip can show a description; another kind shows the text alone.
    if (auto* tip = DYNAMIC_DOWNCAST(CZynToolTipCtrl, m_pToolTip); tip && !description.IsEmpty())
        tip->SetDescription(description);
    reinterpret_cast<NMTTDISPINFO*>(nmhdr)->lpszText = shownTip.GetBuffer();
    *result = 0;
    return TRUE;
}

// --- Screen readers: the button, the close button, then each link, as far as they are there

CZynCaptionBar::Part CZynCaptionBar::PartFromChild(long child, int* link) const
{
    // Children are counted from 1, and a part that is there uses up one number. With both buttons
    // and two links, child 4 becomes 3, then 2, and gives link 1. Without the close button, child
    // 2 becomes 1 and gives link 0. The link is not written for the two buttons, so callers must
    // set it to -1 beforehand.
    if (HasButton() && !m_rectButton.IsRectEmpty() && --child == 0)
        return ButtonPart;
    if (!m_rectClose.IsRectEmpty() && --child == 0)
        return ClosePart;
    *link = int(child) - 1;
    return *link >= 0 && *link < int(m_arLinkRects.size()) ? LinkPart : NoPart;
}

LONG CZynCaptionBar::GetAccChildCount()
{
    // Has to test the parts just as PartFromChild does, or numbers and count would drift apart.
    // Links without room count too, as they keep an empty rectangle.
    return LONG(m_arLinkRects.size()) + (HasButton() && !m_rectButton.IsRectEmpty() ? 1 : 0) +
           (m_rectClose.IsRectEmpty() ? 0 : 1);
}

BOOL CZynCaptionBar::OnSetAccData(long val)
{
    // Starts afresh, so that no state or description of the child asked for before remains.
    m_accData = CZynAccessibilityData();
    int link = -1;
    const Part part = PartFromChild(val, &link);
    // Part and link number are compared together, so one hot link does not make the others hot.
    // For the two buttons both numbers are -1.
    const BOOL hot = m_hot == part && m_nHotLink == link;
    const BOOL pressed = m_pressed == part && m_nPressedLink == link;
    CRect rect;
    switch (part) {
    case NoPart: return FALSE;
    case ButtonPart:
        rect = m_rectButton;
        m_accData.m_strName = m_strButton;
        m_accData.m_strDescription = m_strButtonDescription;
        m_accData.m_strDefaultAction = m_bButtonDropDown ? u"Open" : u"Press";
        m_accData.m_nRole = m_bButtonDropDown ? ROLE_SYSTEM_BUTTONDROPDOWN : ROLE_SYSTEM_PUSHBUTTON;
        m_accData.m_nState = STATE_SYSTEM_FOCUSABLE;
        if (!m_bButtonEnabled)
            m_accData.m_nState |= STATE_SYSTEM_UNAVAILABLE;
        if (pressed)
            m_accData.m_nState |= STATE_SYSTEM_PRESSED;
        break;
    case ClosePart:
        rect = m_rectClose;
        m_accData.m_strName = u"Close";
        m_accData.m_strDescription = u"Close CaptionBar button";
        m_accData.m_strDefaultAction = u"Press";
        m_accData.m_nRole = ROLE_SYSTEM_PUSHBUTTON;
        break;
    case LinkPart:
        rect = m_arLinkRects[size_t(link)];
        m_accData.m_strName = GetLinkText(link);
        m_accData.m_strDefaultAction = u"Jump";
        m_accData.m_nRole = ROLE_SYSTEM_LINK;
        break;
    }
    if (hot)
        m_accData.m_nState |= STATE_SYSTEM_HOTTRACKED;
    if (pressed)
        m_accData.m_nState |= STATE_SYSTEM_FOCUSED;
    // Screen readers expect screen coordinates, while the layout works in those of the client
    // area.
    ClientToScreen(rect);
    m_accData.m_rect = rect;
    return TRUE;
}

HRESULT CZynCaptionBar::get_accName(VARIANT child, BSTR* name)
{
    return child.vt == VT_I4 && child.lVal == CHILDID_SELF ? Answer(name, u"Caption Bar")
                                                           : CZynControlBar::get_accName(child, name);
}

HRESULT CZynCaptionBar::get_accValue(VARIANT child, BSTR* value)
{
    // The message itself is the value of the bar; its name is a fixed text.
    return child.vt == VT_I4 && child.lVal == CHILDID_SELF ? Answer(value, GetPlainText())
                                                           : CZynControlBar::get_accValue(child, value);
}

HRESULT CZynCaptionBar::get_accRole(VARIANT child, VARIANT* role)
{
    return role && child.vt == VT_I4 && child.lVal == CHILDID_SELF ? Answer(role, ROLE_SYSTEM_CLIENT)
                                                                   : CZynControlBar::get_accRole(child, role);
}

HRESULT CZynCaptionBar::HitTestAccChild(CPoint point, VARIANT* child)
{
    int link = -1;
    const Part part = HitTest(point, &link);
    // Finds the number by trying them all through PartFromChild, so the numbering is laid down in
    // one place. The link number starts at -1 in each round because the buttons leave it
    // unwritten. A point on no part belongs to the bar itself.
    for (LONG childIndex = 1; part != NoPart && childIndex <= GetAccChildCount(); ++childIndex) {
        int childLink = -1;
        if (PartFromChild(childIndex, &childLink) == part && childLink == link)
            return Answer(child, childIndex);
    }
    return Answer(child, CHILDID_SELF);
}

HRESULT CZynCaptionBar::accDoDefaultAction(VARIANT child)
{
    int link = -1;
    // The bar itself, a number out of range and an identifier of another type all end as NoPart
    // and are answered with S_FALSE.
    switch (child.vt == VT_I4 ? PartFromChild(child.lVal, &link) : NoPart) {
    case ButtonPart: PressButton(); return S_OK;
    case ClosePart: PressClose(); return S_OK;
    case LinkPart: PressLink(link); return S_OK;
    default: return S_FALSE;
    }
}
