/*
 * Gives the system's IP address control the look of the theme or colours of its own. TakeFields
 * puts a CZynEdit over each edit window inside and hands it the stored colours, alignment and
 * mode; the setters store new values and pass them on. The fields draw themselves, while this
 * class draws the background, the dots between them and the border. Without fields, painting is
 * left to the base class.
 */
#include "controls/ZynIPAddressCtrl.h"

#include <algorithm>

#include "controls/ControlBorder.h"
#include "core/ZynMessages.h"
#include "core/ZynSystemInfo.h"
#include "drawing/ZynMemoryDC.h"
#include "drawing/ZynPaintDC.h"

IMPLEMENT_DYNCREATE(CZynIPAddressCtrl, CIPAddressCtrl)

BEGIN_MESSAGE_MAP(CZynIPAddressCtrl, CIPAddressCtrl)
ON_WM_CREATE()
ON_WM_DESTROY()
ON_WM_NCPAINT()
ON_WM_PAINT()
ON_WM_SIZE()
ON_WM_ENABLE()
ON_MESSAGE(WM_PRINT, &CZynIPAddressCtrl::OnPrint)
ON_MESSAGE(WM_PRINTCLIENT, &CZynIPAddressCtrl::OnPrintClient)
ON_MESSAGE(WM_DPICHANGED_AFTERPARENT, &CZynIPAddressCtrl::OnDpiChanged)
ON_REGISTERED_MESSAGE(ZYLM_ONSETCONTROLVMMODE, &CZynIPAddressCtrl::OnSetControlVisualManagerMode)
ON_REGISTERED_MESSAGE(ZYLM_ROUNDED_CORNERS_ALLOWED, &CZynIPAddressCtrl::OnRoundedCornersAllowed)
END_MESSAGE_MAP()

// --- The fields

void CZynIPAddressCtrl::PreSubclassWindow()
{
    // A control from a dialog already has its edit windows when it is subclassed, so they are
    // taken here.
    CIPAddressCtrl::PreSubclassWindow();
    TakeFields();
}

// One that is created has them only now.
int CZynIPAddressCtrl::OnCreate(LPCREATESTRUCT createStruct)
{
    const int result = CIPAddressCtrl::OnCreate(createStruct);
    if (result != -1)
        TakeFields();
    return result;
}

void CZynIPAddressCtrl::TakeFields()
{
    // Both PreSubclassWindow and OnCreate come here, and a window must not be subclassed twice.
    if (!m_fields.empty())
        return;
    for (CWnd* child = GetWindow(GW_CHILD); child; child = child->GetNextWindow()) {
        if (!CZynCommonTools::IsWindowClass(child, u"Edit"))
            continue;
        // Each field is held by pointer, as its address must stay the same after SubclassWindow
        // even when the vector grows.
        CZynEdit& field = *m_fields.emplace_back(std::make_unique<CZynEdit>());
        const HWND window = child->m_hWnd;
        field.SetColorTheme(m_Colors, FALSE);
        field.SetVerticalAlignment(m_nVertAlignment);
        field.SubclassWindow(window);
        // Sent only now, because a message needs the window that SubclassWindow has just attached.
        field.SendMessage(ZYLM_ONSETCONTROLVMMODE, m_bVisualManagerStyle);
        // The search goes on from the new object, to which the window now belongs.
        child = &field;
    }
}

void CZynIPAddressCtrl::OnDestroy()
{
    m_fields.clear();
    CIPAddressCtrl::OnDestroy();
}

std::vector<CZynEdit*> CZynIPAddressCtrl::GetVisibleFields() const
{
    std::vector<CZynEdit*> fields;
    for (const auto& field : m_fields) {
        if (field->IsWindowVisible())
            fields.push_back(field.get());
    }
    // The order of child windows need not be that on the screen, but OnDraw needs neighbours side
    // by side to place the dots.
    const auto getLeft = [](const CZynEdit* field) {
        CRect rect;
        field->GetWindowRect(rect);
        return rect.left;
    };
    std::ranges::stable_sort(fields, {}, getLeft);
    return fields;
}

void CZynIPAddressCtrl::SetColorTheme(const CZynEditColorTheme& colors, BOOL redraw)
{
    m_Colors = colors;
    // The fields do not redraw one by one, as RDW_ALLCHILDREN below covers them all at once.
    for (const auto& field : m_fields)
        field->SetColorTheme(colors, FALSE);
    if (redraw && m_hWnd)
        RedrawWindow(nullptr, nullptr, RDW_FRAME | RDW_INVALIDATE | RDW_ERASE | RDW_ALLCHILDREN);
}

void CZynIPAddressCtrl::SetVerticalAlignment(int alignment)
{
    if (m_nVertAlignment == alignment)
        return;
    // Kept even without a window, since TakeFields hands it to fields that come later.
    m_nVertAlignment = alignment;
    for (const auto& field : m_fields) {
        if (field->GetSafeHwnd())
            field->SetVerticalAlignment(alignment);
    }
    if (m_hWnd)
        Invalidate();
}

// --- The border

COLORREF CZynIPAddressCtrl::GetBorderColor() const
{
    // The keyboard focus is in one of the fields and not on the control itself, so its children
    // are asked for.
    const bool isFocused = m_hWnd && ::IsChild(m_hWnd, ::GetFocus());
    return isFocused && m_Colors.clrBorderFocused != NoColor ? m_Colors.clrBorderFocused : m_Colors.clrBorder;
}

void CZynIPAddressCtrl::DrawBorder(CDC* dc)
{
    if (CZynCommonTools::GetBorderType(this) == 0)
        return;
    CRect rect;
    GetWindowRect(rect);
    // The DC of a window has its origin at the window's corner, so the rectangle is moved from the
    // screen to 0, 0.
    rect.OffsetRect(-rect.TopLeft());
    if (const COLORREF color = GetBorderColor(); color != NoColor)
        DrawColoredBorder(dc, rect, this, color, m_Colors.clrBackground, m_bVisualManagerStyle);
    else
        Theme().DrawControlBorder(dc, rect, this, FALSE);
}

void CZynIPAddressCtrl::OnNcPaint()
{
    if (!HasOwnBorder())
        return CIPAddressCtrl::OnNcPaint();
    CZynWindowDC dc(this);
    CRect window, client;
    GetWindowRect(window);
    GetClientRect(client);
    ClientToScreen(client);
    // Keeps the border off the client area. With the window at 100, 50 and the client area at 102,
    // 52 on the screen, the part left out begins at 2, 2.
    dc.ExcludeClipRect(client - window.TopLeft());
    DrawBorder(&dc);
}

// --- The client area

void CZynIPAddressCtrl::OnDraw(CDC* dc)
{
    const std::vector<CZynEdit*> fields = GetVisibleFields();
    if (fields.empty())
        return;
    CRect client;
    GetClientRect(client);
    // A colour of its own goes before the theme, which is asked with the first field as the sample
    // for all.
    if (m_Colors.clrBackground != NoColor)
        dc->FillSolidRect(client, m_Colors.clrBackground);
    else
        ::FillRect(*dc, client, Theme().GetEditBackBrush(fields[0]));

    CZynVisualManager* theme = CZynVisualManager::GetInstance();
    // The disabled colour comes first, so it also replaces a text colour that was set.
    const COLORREF color = !IsWindowEnabled()            ? theme->GetDisabledTextColor()
                           : m_Colors.clrText != NoColor ? m_Colors.clrText
                                                         : theme->GetEditTextColor(fields[0]);
    const COLORREF oldColor = dc->SetTextColor(color);
    const int oldMode = dc->SetBkMode(TRANSPARENT);
    CFont* oldFont = dc->SelectObject(fields[0]->GetFont());
    const auto getPlace = [this](const CZynEdit* field) {
        CRect rect;
        field->GetWindowRect(rect);
        ScreenToClient(rect);
        return rect;
    };
    // Four visible fields get three dots. Adding to i rather than subtracting from the unsigned
    // size avoids a wrap below zero.
    for (size_t i = 0; i + 1 < fields.size(); ++i) {
        const CRect field = getPlace(fields[i]);
        const int top = GET_Y_LPARAM(fields[i]->SendMessage(EM_POSFROMCHAR)); // in line with the digits
        // The dot sits between the right edge of one field and the left edge of the next. With a
        // field at 3 and its text 2 below that, it is drawn from 5.
        CRect gap(field.right, field.top + top, getPlace(fields[i + 1]).left, field.bottom);
        dc->DrawText(u".", gap, DT_CENTER | DT_SINGLELINE | DT_NOCLIP);
    }
    // The DC may be the caller's, as in OnPrintClient, so font, mode and colour are put back.
    if (oldFont)
        dc->SelectObject(oldFont);
    dc->SetBkMode(oldMode);
    dc->SetTextColor(oldColor);
}

void CZynIPAddressCtrl::OnPaint()
{
    // The base class paints only if neither the theme nor a background colour is in use, or if
    // there are no fields.
    if ((!m_bVisualManagerStyle && m_Colors.clrBackground == NoColor) || m_fields.empty())
        return CIPAddressCtrl::OnPaint();
    CZynPaintDC dc(this);
    CZynMemoryDC buffer(dc, this);
    OnDraw(&buffer.GetDC());
}

LRESULT CZynIPAddressCtrl::OnPrintClient(WPARAM wParam, LPARAM lParam)
{
    if (!(lParam & PRF_CLIENT) || m_fields.empty())
        return Default();
    OnDraw(CDC::FromHandle(HDC(wParam)));
    return 0;
}

LRESULT CZynIPAddressCtrl::OnPrint(WPARAM wParam, LPARAM lParam)
{
    // The system prints first, so that the border drawn afterwards covers the one it left.
    const LRESULT result = Default();
    if ((lParam & PRF_NONCLIENT) && HasOwnBorder())
        DrawBorder(CDC::FromHandle(HDC(wParam)));
    return result;
}

// --- What changes

void CZynIPAddressCtrl::OnSize(UINT type, int cx, int cy)
{
    CIPAddressCtrl::OnSize(type, cx, cy);
    // The dots depend on where the fields stand, so the whole area is drawn again and not only the
    // part that was added.
    Invalidate();
}

void CZynIPAddressCtrl::OnEnable(BOOL enable)
{
    CIPAddressCtrl::OnEnable(enable);
    // Frame, dots and fields all change with this state, so the children are redrawn too.
    RedrawWindow(nullptr, nullptr, RDW_FRAME | RDW_UPDATENOW | RDW_ALLCHILDREN | RDW_ERASE | RDW_INVALIDATE);
}

LRESULT CZynIPAddressCtrl::OnDpiChanged(WPARAM, LPARAM)
{
    const LRESULT result = Default();
    SetVerticalAlignment(0);
    return result;
}

LRESULT CZynIPAddressCtrl::OnSetControlVisualManagerMode(WPARAM wParam, LPARAM)
{
    // Stored for the drawing here and for fields taken later; those already there are told by the
    // message.
    m_bVisualManagerStyle = BOOL(wParam);
    SendMessageToDescendants(ZYLM_ONSETCONTROLVMMODE, wParam);
    RedrawWindow(nullptr, nullptr, RDW_FRAME | RDW_INVALIDATE);
    return 0;
}
