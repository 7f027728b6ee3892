// How a combo box looks: its face with border and button, and its items, on the face and in the list.

#include <algorithm>

#include "bars/toolbars/ZynToolbarComboBoxButton.h"
#include "controls/ZynComboBox.h"
#include "core/ZynCommonTools.h"
#include "core/ZynMessages.h"
#include "core/ZynValueScope.h"
#include "core/ZynWindowGuard.h"
#include "drawing/ReadableColor.h"
#include "drawing/ZynGdiPainter.h"
#include "drawing/ZynMemoryDC.h"
#include "drawing/ZynPaintDC.h"
#include "drawing/ZynSelectors.h"
#include "theme/ZynVisualManager.h"

namespace
{

constexpr int Margin = 4;
constexpr int ThemedListInset = 6; // beside the mark of the current item

int Scale(int value, const CWnd* window)
{
    return CZynCommonTools::ScaleByDpi(value, window);
}
}

struct CZynComboBox::Face {
    CRect rect;
    BOOL isRtl;
    BOOL isThemed; // colours of the theme, which high contrast doesn't take
    CSize corner = CSize(0, 0);
    COLORREF outerColor;
    COLORREF innerColor;

    BOOL IsRounded() const { return corner.cx > 0; }
};

// --- The whole combo box

void CZynComboBox::OnNcPaint()
{
    CZynVisualManager* manager = CZynVisualManager::GetInstance();
    if (SystemInfo().m_bNoComboPainting || (!m_bVisualManagerStyle && !m_bOnGlass)) {
        Default();
        return;
    }
    if (manager->GetNcBorderWidth(this) < 0)
        return;
    CRect rect;
    GetWindowRect(rect);
    rect.OffsetRect(-rect.TopLeft());
    CWindowDC dc(this);
    manager->DrawControlBorder(&dc, rect, this, m_bOnGlass);
}

BOOL CZynComboBox::OnEraseBkgnd(CDC* dc)
{
    return m_bVisualManagerStyle || CComboBox::OnEraseBkgnd(dc);
}

void CZynComboBox::OnPaint()
{
    const BOOL prompt = DrawsPrompt();
    if (SystemInfo().m_bNoComboPainting || (!m_bVisualManagerStyle && !m_bOnGlass && !prompt)) {
        Default();
        return;
    }
    CZynPaintDC dc(this);
    DoPaint(&dc, prompt);
}

LRESULT CZynComboBox::OnPrintClient(WPARAM wParam, LPARAM lParam)
{
    if (!(lParam & PRF_CLIENT))
        return 0;
    CDC* dc = CDC::FromHandle(HDC(wParam));
    if (m_bPrinting) {
        if (!IsOwnerDraw())
            return Default();
        PrintSelectedItem(dc);
        return 0;
    }
    const BOOL prompt = DrawsPrompt();
    if (GetKind() == CBS_SIMPLE || (!m_bVisualManagerStyle && !prompt))
        return Default();
    DoPaint(dc, prompt);
    return 0;
}

void CZynComboBox::PrintSelectedItem(CDC* dc)
{
    DRAWITEMSTRUCT draw = {};
    draw.CtlType = ODT_COMBOBOX;
    draw.CtlID = UINT(GetDlgCtrlID());
    draw.itemID = UINT(GetCurSel());
    draw.itemData = GetCurSel() < 0 ? 0 : CComboBox::GetItemData(GetCurSel());
    draw.itemAction = ODA_DRAWENTIRE;
    draw.itemState = ODS_COMBOBOXEDIT;
    if (::GetFocus() == m_hWnd)
        draw.itemState |= ODS_SELECTED;
    if (!IsWindowEnabled())
        draw.itemState |= ODS_DISABLED;
    draw.hwndItem = m_hWnd;
    draw.hDC = *dc;
    CRect rect;
    GetClientRect(rect);
    rect.DeflateRect(2, 2);
    const int button = CZynCommonTools::GetSystemMetricsForWindow(this, SM_CXVSCROLL);
    if (GetExStyle() & (WS_EX_RIGHT | WS_EX_LEFTSCROLLBAR))
        rect.left += button;
    else
        rect.right -= button;
    draw.rcItem = rect;
    CFont* oldFont = dc->SelectObject(GetFaceFont());
    DrawItem(&draw);
    dc->SelectObject(oldFont);
}

void CZynComboBox::DoPaint(CDC* paintDC, BOOL prompt)
{
    const CZynDpiContextScope scope(this);
    CZynVisualManager* manager = CZynVisualManager::GetInstance();
    const CZynSystemInfo& info = SystemInfo();

    Face face;
    GetClientRect(face.rect);
    face.isRtl = (GetExStyle() & (WS_EX_RIGHT | WS_EX_LEFTSCROLLBAR)) != 0;
    face.isThemed = m_bVisualManagerStyle && !info.IsHighContrastMode();
    if (const CSize size = manager->GetRoundedCornerSize();
        size != CSize(0, 0) && AskPainted(this, ZYLM_ROUNDED_CORNERS_ALLOWED))
        face.corner = size;
    face.outerColor = face.isThemed ? manager->GetComboBorderColor(this, FALSE) : info.m_clrBtnShadow;
    face.innerColor = face.isThemed ? manager->GetComboInnerBorderColor(this) : info.m_clrWindow;

    CZynMemoryDC memoryDC(*paintDC, this, m_bOnGlass ? 255 : 0);
    CDC* dc = &memoryDC.GetDC();
    PaintBackground(dc, face);
    if (prompt)
        PaintPrompt(dc, face);
    const BOOL drawn = !prompt && PaintContent(dc, face);
    if (!drawn && !prompt && GetKind() != CBS_SIMPLE) {
        const CZynWindowValueScope printing(this, m_bPrinting, TRUE);
        AskPainted(this, WM_PRINTCLIENT, WPARAM(dc->GetSafeHdc()), PRF_CLIENT);
        if (IsOwnerDraw())
            dc->SelectClipRgn(nullptr);
    }
    PaintBorder(dc, face, drawn || prompt);
}

void CZynComboBox::PaintBackground(CDC* dc, const Face& face)
{
    CZynGdiPainter painter(*dc);
    if (GetKind() == CBS_SIMPLE) {
        CZynCommonTools::DrawParentBackground(this, dc, face.rect);
        CRect editRect = face.rect;
        if (m_wndList.GetSafeHwnd()) {
            CRect listRect;
            m_wndList.GetWindowRect(listRect);
            ScreenToClient(listRect);
            editRect.bottom = listRect.top;
        }
        ::FillRect(*dc, editRect, Theme().GetEditBackBrush(&m_wndEdit));
    } else if (!face.IsRounded()) {
        painter.DrawRect(face.rect, face.innerColor, NoColor);
    } else {
        CZynCommonTools::DrawParentBackground(this, dc, face.rect);
        CRect rect = face.rect;
        rect.DeflateRect(1, 1);
        painter.DrawRoundRect(rect, face.corner - CSize(1, 1), face.innerColor, NoColor);
    }
}

void CZynComboBox::PaintPrompt(CDC* dc, const Face& face)
{
    CZynVisualManager* manager = CZynVisualManager::GetInstance();
    const CZynSystemInfo& info = SystemInfo();
    const BOOL second = !m_strSecondPrompt.IsEmpty();
    COLORREF clr = second ? m_clrSecondPrompt : m_clrCueBanner;
    if (clr == NoColor)
        clr = ReadableColor(m_bVisualManagerStyle ? manager->GetPromptTextColor() : info.m_clrPrompt, face.innerColor);
    if (info.IsHighContrastMode() && !CZynGdiPainter::ColorsDiffer(clr, face.innerColor, 0.25))
        clr = CZynGdiPainter::ContrastingGray(face.innerColor);

    CRect rect = face.rect;
    (face.isRtl ? rect.right : rect.left) += (face.isRtl ? -1 : 1) * Scale(Margin, this);
    const int button = CZynCommonTools::GetSystemMetricsForWindow(this, SM_CXVSCROLL);
    (face.isRtl ? rect.left : rect.right) += (face.isRtl ? 1 : -1) * button;
    DrawFaceText(dc, second ? m_strSecondPrompt : m_strCueBanner, rect, clr, face.isRtl);
}

void CZynComboBox::DrawFaceText(CDC* dc, const CString& text, CRect rect, COLORREF clr, BOOL rtl)
{
    const SavedDC saved(dc);
    const UINT format = DT_SINGLELINE | DT_VCENTER | DT_NOPREFIX | (rtl ? UINT(DT_RIGHT) : 0);
    dc->SelectObject(GetFaceFont());
    dc->SetBkMode(TRANSPARENT);
    dc->SetTextColor(clr);
    if (m_bVisualManagerStyle && !m_bOnGlass)
        KeepTextReadable(dc, rect, IsWindowEnabled());
    if (m_bOnGlass)
        Theme().DrawControlText(dc, text, rect, format, 0, clr);
    else
        dc->DrawText(text, rect, format);
}

// FALSE: the system draws it.
BOOL CZynComboBox::PaintContent(CDC* dc, const Face& face)
{
    CZynVisualManager* manager = CZynVisualManager::GetInstance();
    if (IsOwnerDraw())
        return FALSE;
    if (manager->DrawComboBoxThemed(dc, this, face.rect, !IsWindowEnabled(), m_bDropped, m_bHighlighted))
        return TRUE;
    if (!m_bVisualManagerStyle)
        return FALSE;
    if (GetKind() != CBS_DROPDOWNLIST)
        return TRUE; // its edit shows the text

    const BOOL focused = ::GetFocus() == m_hWnd && !m_bDropped;
    CRect item = face.rect;
    if (face.IsRounded()) // whose corners show the dialog
        item.DeflateRect(Scale(2, this), Scale(2, this));
    COLORREF clr = manager->DrawDropDownListItem(dc, this, GetCurSel(), item, FALSE, focused);
    if (!IsWindowEnabled())
        clr = manager->GetDisabledTextColor();
    CString text;
    GetWindowText(text);
    TranslateItemText(GetCurSel(), text);
    const int button = CZynCommonTools::GetSystemMetricsForWindow(this, SM_CXVSCROLL);
    CRect rect = face.rect;
    rect.left += face.isRtl ? button : Scale(Margin, this);
    rect.right -= face.isRtl ? Scale(Margin, this) : button;
    DrawFaceText(dc, text, rect, clr, face.isRtl);
    return TRUE;
}

void CZynComboBox::PaintBorder(CDC* dc, const Face& face, BOOL drawn)
{
    CZynVisualManager* manager = CZynVisualManager::GetInstance();
    const CZynSystemInfo& info = SystemInfo();
    CZynGdiPainter painter(*dc);
    CRect rect = face.rect;
    if (GetKind() == CBS_SIMPLE) {
        if (m_wndList.GetSafeHwnd()) {
            CRect listRect;
            m_wndList.GetWindowRect(listRect);
            ScreenToClient(listRect);
            rect.bottom = listRect.top;
            m_wndList.RedrawWindow(nullptr, nullptr, RDW_FRAME | RDW_INVALIDATE); // one frame with the field's
        }
        manager->DrawControlBorder(dc, rect, this, m_bOnGlass);
        painter.DrawRect(rect, NoColor, face.outerColor);
        return;
    }

    m_rectButton = face.rect;
    const int width = CZynCommonTools::GetSystemMetricsForWindow(this, SM_CXVSCROLL) + Scale(Margin, this);
    CRect editRect(0, 0, 0, 0);
    if (m_wndEdit.GetSafeHwnd()) {
        m_wndEdit.GetWindowRect(editRect);
        ScreenToClient(editRect);
    }
    if (face.isRtl) {
        m_rectButton.right = m_rectButton.left + width;
        if (!editRect.IsRectEmpty())
            m_rectButton.right = std::min(m_rectButton.right, editRect.left + 1);
    } else {
        m_rectButton.left = m_rectButton.right - width;
        if (!editRect.IsRectEmpty())
            m_rectButton.left = std::max(m_rectButton.left, editRect.right - 1);
    }
    m_rectButton.DeflateRect(2, 2);
    {
        const CZynValueScope alpha(CZynGdiPainter::m_bAlphaCorrect, m_bOnGlass);
        manager->DrawComboDropButton(dc, m_rectButton, !IsWindowEnabled(), m_bDropped, m_bHighlighted, nullptr);
    }
    if (drawn || face.IsRounded() || GetKind() == CBS_DROPDOWN)
        manager->DrawControlBorder(dc, rect, this, m_bOnGlass);
    else
        painter.DrawRect(rect, NoColor, face.outerColor);

    const COLORREF hotColor = face.isThemed ? manager->GetComboBorderColor(this, TRUE) : info.m_clrWindow;
    rect.DeflateRect(1, 1);
    if (!face.IsRounded())
        painter.DrawRect(rect, NoColor, hotColor);
    else if (!info.IsHighContrastMode())
        painter.DrawRoundRect(rect, face.corner - CSize(2, 2), NoColor, hotColor); // inside the border's arcs
}

// --- Items

void CZynComboBox::DrawItem(LPDRAWITEMSTRUCT draw)
{
    const CZynDpiContextScope scope(this);
    CDC* dc = CDC::FromHandle(draw->hDC);
    const SavedDC saved(dc);
    const int index = int(draw->itemID);
    const BOOL onFace = (draw->itemState & ODS_COMBOBOXEDIT) != 0;
    const BOOL inList = !onFace && (m_bDrawingInList || !m_wndList.GetSafeHwnd());
    CRect rect = draw->rcItem;
    if (onFace && GetKind() == CBS_DROPDOWN && m_wndEdit.GetSafeHwnd()) {
        CRect editRect;
        m_wndEdit.GetWindowRect(editRect);
        ScreenToClient(editRect);
        dc->ExcludeClipRect(editRect);
    }

    const CZynWindowValueScope glass(this, m_bOnGlass, m_bOnGlass && onFace);
    const BOOL selected = (draw->itemState & ODS_SELECTED) != 0;
    const BOOL disabled = (draw->itemState & ODS_DISABLED) != 0;
    COLORREF textColor = SystemInfo().m_clrGrayText;
    if (m_bOnToolBarFace) // which is painted already
        textColor = disabled ? Theme().GetDisabledTextColor() : dc->GetTextColor();
    else if (inList || !disabled || GetKind() != CBS_DROPDOWN || Theme().OwnerDrawsComboList(this))
        textColor = DrawItemBackground(dc, index, rect, selected, FALSE);
    if (inList && IsThemedDropDown())
        rect.left += Scale(ThemedListInset, this);

    dc->SetBkMode(TRANSPARENT);
    if (m_bCheckMode && onFace) {
        CString text;
        GetCheckedText(text);
        TranslateItemText(-1, text);
        DrawItemText(dc, rect, text, textColor, TRUE);
    } else if (index >= 0) {
        DrawItemContent(dc, rect, index, textColor, selected, disabled);
        if (!onFace)
            DrawItemSeparator(dc, draw->rcItem, index);
    }
}

COLORREF CZynComboBox::DrawItemBackground(CDC* dc, int index, CRect rect, BOOL selected, BOOL highlighted)
{
    CZynSystemInfo& info = SystemInfo();
    if (m_bOnGlass) {
        CZynGdiPainter(*dc).DrawRect(rect, info.m_clrWindow, NoColor);
        return IsWindowEnabled() ? info.m_clrWindowText : info.m_clrGrayText;
    }
    if (m_bVisualManagerStyle) {
        CZynVisualManager* manager = CZynVisualManager::GetInstance();
        const COLORREF clr = manager->DrawDropDownListItem(dc, this, index, rect, highlighted, selected);
        if (!IsWindowEnabled())
            return info.m_clrGrayText;
        if (m_bDrawingInList && index >= 0 && index == m_nSelectionAtDrop && IsThemedDropDown())
            manager->DrawComboItemSeparator(dc, this, index, rect);
        return clr;
    }
    ::FillRect(*dc, rect, ::GetSysColorBrush(selected ? COLOR_HIGHLIGHT : COLOR_WINDOW));
    if (!IsWindowEnabled())
        return ::GetSysColor(COLOR_GRAYTEXT);
    return ::GetSysColor(selected ? COLOR_HIGHLIGHTTEXT : COLOR_WINDOWTEXT);
}

void CZynComboBox::DrawItemContent(CDC* dc, CRect rect, int index, COLORREF textColor, BOOL selected, BOOL disabled)
{
    if (m_pParentButton && m_pParentButton->m_bOwnerDraw) {
        const SavedDC saved(dc);
        dc->SetTextColor(textColor);
        if (m_pParentButton->OnDrawDropDownItem(dc, rect, index, selected, disabled, m_pButtonData))
            return;
    }
    const BOOL right = (GetExStyle() & WS_EX_RIGHT) != 0;
    const int indent = m_bPrinting ? 0 : std::max(0, GetItemIndent(index));
    (right ? rect.right : rect.left) += right ? -indent : indent;

    if (m_bCheckMode) {
        CZynVisualManager* manager = CZynVisualManager::GetInstance();
        CRect checkRect = rect;
        checkRect.left += Scale(Margin, this) / 2;
        checkRect.right = std::min(checkRect.left + manager->GetCheckBoxSize().cx, rect.right);
        manager->DrawCheckBox(dc, checkRect, GetCheck(index), FALSE, FALSE, TRUE);
        rect.left = checkRect.right;
    }
    if (const CSize size = GetImageSize(); size.cx > 0) {
        CRect imageRect = rect;
        imageRect.left = right ? rect.right - m_nTextMargin - size.cx : rect.left + m_nTextMargin;
        imageRect.right = imageRect.left + size.cx;
        DrawItemImage(dc, imageRect, index, disabled);
        if (right)
            rect.right = imageRect.left - 2;
        else
            rect.left = imageRect.right + 2;
    }
    CString text;
    GetLBText(index, text);
    m_bTextsTranslated |= TranslateItemText(index, text);
    DrawItemText(dc, rect, text, textColor);
}

void CZynComboBox::DrawItemImage(CDC* dc, CRect rect, int index, BOOL disabled)
{
    const int image = GetItemImage(index);
    if (image < 0)
        return;
    const int y = rect.top + (rect.Height() - int(GetImageSize().cy)) / 2;
    if (m_hImageList)
        ImageList_Draw(m_hImageList, image, *dc, rect.left, y, ILD_TRANSPARENT);
    else if (m_Images.GetCount() > 0)
        m_Images.DrawEx(dc, rect, image, CZynImageStrip::AlignCenter, CZynImageStrip::AlignCenter, CRect(0, 0, 0, 0),
                        disabled ? 127 : 255);
}

void CZynComboBox::DrawItemText(CDC* dc, CRect rect, const CString& text, COLORREF textColor, BOOL ellipsis)
{
    rect.DeflateRect(m_nTextMargin, 0);
    const UINT format = DT_SINGLELINE | DT_VCENTER | DT_NOPREFIX | (GetExStyle() & WS_EX_RIGHT ? UINT(DT_RIGHT) : 0) |
                        (ellipsis ? UINT(DT_END_ELLIPSIS) : 0);
    dc->SetTextColor(textColor);
    if (m_bOnGlass)
        Theme().DrawControlText(dc, text, rect, format, 0, textColor);
    else
        dc->DrawText(text, rect, format);
}

void CZynComboBox::DrawItemSeparator(CDC* dc, CRect rect, int index)
{
    if (!HasItemSeparator(index))
        return;
    const COLORREF clr = m_bVisualManagerStyle ? SystemInfo().m_clrBarShadow : ::GetSysColor(COLOR_BTNSHADOW);
    CZynGdiPainter(*dc).DrawLine(rect.left, rect.top, rect.right, rect.top, clr);
}

void CZynComboBox::MeasureItem(LPMEASUREITEMSTRUCT measure)
{
    if (!GetSafeHwnd())
        return;
    CRect rect;
    GetWindowRect(rect);
    measure->itemWidth = UINT(rect.Width());
    measure->itemHeight = UINT(std::max(int(measure->itemHeight), GetItemHeight()));
    if (!m_bMeasuring || !m_pParentButton || !m_pParentButton->m_bOwnerDraw)
        return;
    CClientDC dc(this);
    CFont* oldFont = dc.SelectObject(GetFaceFont());
    CSize size(int(measure->itemWidth), int(measure->itemHeight));
    if (m_pParentButton->OnMeasureDropDownItem(&dc, int(measure->itemID), size, m_pButtonData)) {
        measure->itemHeight = UINT(size.cy);
        if (size.cx > int(measure->itemWidth))
            SetDroppedWidth(UINT(size.cx));
    }
    dc.SelectObject(oldFont);
}

CSize CZynComboBox::MeasureItemWidth(CDC* dc, int index)
{
    CSize size(0, 0);
    if (m_pParentButton && m_pParentButton->m_bOwnerDraw &&
        m_pParentButton->OnMeasureDropDownItem(dc, index, size, m_pButtonData))
        return size;
    CString text;
    GetLBText(index, text);
    TranslateItemText(index, text);
    TEXTMETRIC metrics;
    dc->GetTextMetrics(&metrics);
    size = dc->GetTextExtent(text);
    size.cx += std::max(0, GetItemIndent(index)) + 2 * m_nTextMargin + metrics.tmAveCharWidth;
    if (const CSize imageSize = GetImageSize(); imageSize.cx > 0) {
        size.cx += imageSize.cx + 2;
        size.cy = std::max(size.cy, imageSize.cy);
    }
    return size;
}
