/*
 * Lets the user compose a brush from a kind, two colours and an opacity, and shows the outcome at
 * once over a chequered ground. The controls hold the choice, and m_brush is rebuilt from them:
 * the combo box, the colour buttons, the swap button and the slider lead to UpdateBrush, which
 * writes the brush, enables the fields that matter for the kind and repaints the preview. The
 * preview has only a pointer to the dialog's m_brush, so it draws what UpdateBrush stored last.
 */
#include "dialogs/ZynEditBrushDlg.h"

#include <cmath>

#include "core/ZynResourceScope.h"
#include "core/ZynSystemInfo.h"
#include "dialogs/PictureButton.h"
#include "drawing/ZynMemoryDC.h"
#include "platform/mfc/DialogItem.h"
#include "resources/dialogs/Ids.h"

IMPLEMENT_DYNAMIC(CZynEditBrushDlg, CZynDialog)

BEGIN_MESSAGE_MAP(CZynEditBrushDlg, CZynDialog)
ON_CBN_SELCHANGE(IDC_BRUSH_TYPE, &CZynEditBrushDlg::UpdateBrush)
ON_BN_CLICKED(IDC_BRUSH_COLOR1, &CZynEditBrushDlg::UpdateBrush)
ON_BN_CLICKED(IDC_BRUSH_COLOR2, &CZynEditBrushDlg::UpdateBrush)
ON_BN_CLICKED(IDC_BRUSH_SWAP, &CZynEditBrushDlg::OnSwap)
ON_WM_HSCROLL()
ON_MESSAGE(WM_DPICHANGED, &CZynEditBrushDlg::OnDpiChanged)
END_MESSAGE_MAP()

// The first one is no brush; the others are the kinds of gradients in their order.
static constexpr LPCWSTR Types[] = {
    u"Empty",
    u"No Gradient",
    u"Gradient Horizontal",
    u"Gradient Vertical",
    u"Gradient Diagonal Left",
    u"Gradient Diagonal Right",
    u"Gradient Center Horizontal",
    u"Gradient Center Vertical",
    u"Gradient Radial Top",
    u"Gradient Radial Center",
    u"Gradient Radial Bottom",
    u"Gradient Radial Left",
    u"Gradient Radial Right",
    u"Gradient Radial Top Left",
    u"Gradient Radial Top Right",
    u"Gradient Radial Bottom Left",
    u"Gradient Radial Bottom Right",
    u"Gradient Bevel",
    u"Gradient Pipe Vertical",
    u"Gradient Pipe Horizontal",
};

// The default colours are not applied here but at the first UpdateBrush with a real kind, so a
// caller can still set m_clrDefault1 and m_clrDefault2 after construction.
CZynEditBrushDlg::CZynEditBrushDlg(const CZynBrush& brush, CWnd* parent)
    : CZynDialog(IDD_EDIT_BRUSH, parent), m_brush(brush), m_bDefaultsPending(brush.IsFullyEmpty())
{
    SetThemedLook(TRUE, TRUE);
}

void CZynEditBrushDlg::DoDataExchange(CDataExchange* dx)
{
    CZynDialog::DoDataExchange(dx);
    DDX_Control(dx, IDC_BRUSH_COLOR1, m_btnColor1);
    DDX_Control(dx, IDC_BRUSH_COLOR2, m_btnColor2);
    DDX_Control(dx, IDC_BRUSH_SWAP, m_btnSwap);
    DDX_Control(dx, IDC_BRUSH_PREVIEW, m_preview);
}

static COLORREF ToButton(const CZynColor& color)
{
    // NoColor stands for an empty colour on the buttons; FromButton turns it back, so that a
    // missing colour survives the way through the dialog.
    return color.IsEmpty() ? NoColor : color.ToCOLORREF();
}

static CZynColor FromButton(COLORREF color)
{
    return color == NoColor ? CZynColor() : CZynColor(color);
}

BOOL CZynEditBrushDlg::OnInitDialog()
{
    CZynDialog::OnInitDialog();
    ShowLibraryPicture(m_btnSwap, IDR_SWAP);
    auto& types = DialogItem<CComboBox>(*this, IDC_BRUSH_TYPE);
    for (LPCWSTR type : Types)
        types.AddString(type);
    // Index 0 is the empty brush, so gradient types are shifted by one: type 0 selects index 1,
    // "No Gradient".
    types.SetCurSel(m_brush.IsFullyEmpty() ? 0 : m_brush.GetGradientType() + 1);
    m_btnColor1.SetColor(ToButton(m_brush.GetColor()));
    m_btnColor2.SetColor(ToButton(m_brush.GetColor2()));
    auto& opacity = DialogItem<CSliderCtrl>(*this, IDC_BRUSH_OPACITY);
    opacity.SetRange(0, 100);
    // Rounded, because a fraction such as 0.29 times 100 falls just short of 29 and a plain cast
    // would show 28.
    opacity.SetPos(int(std::lround(m_brush.GetOpacity() * 100)));
    m_preview.m_pBrush = &m_brush;
    // Sets the enabled state of the fields for the first time. With an empty brush index 0 is
    // selected, so the default colours stay pending.
    UpdateBrush();
    return TRUE;
}

LRESULT CZynEditBrushDlg::OnDpiChanged(WPARAM, LPARAM)
{
    const LRESULT result = Default();
    ShowLibraryPicture(m_btnSwap, IDR_SWAP);
    return result;
}

void CZynEditBrushDlg::UpdateBrush()
{
    const int type = DialogItem<CComboBox>(*this, IDC_BRUSH_TYPE).GetCurSel();
    // CB_ERR, which is -1 when nothing is selected, counts as the empty brush, too.
    const BOOL isEmpty = type <= 0;
    if (isEmpty) {
        m_brush.Empty();
    } else {
        // The defaults come in once, when a brush that arrived empty gets its first real kind and
        // neither button has a colour. After that the flag is off, so that colours the user clears
        // later stay cleared.
        if (m_bDefaultsPending && m_btnColor1.GetColor() == NoColor && m_btnColor2.GetColor() == NoColor) {
            m_btnColor1.SetColor(m_clrDefault1);
            m_btnColor2.SetColor(m_clrDefault2);
        }
        m_bDefaultsPending = FALSE;
        const double opacity = DialogItem<CSliderCtrl>(*this, IDC_BRUSH_OPACITY).GetPos() * 0.01;
        // Undoes the shift of the list: index 2, "Gradient Horizontal", gives type 1, and a slider
        // at 40 gives an opacity of 0.4.
        m_brush.SetColors(FromButton(m_btnColor1.GetColor()), FromButton(m_btnColor2.GetColor()), type - 1, opacity);
    }
    // Without a gradient, and for the bevel, the second colour can't be edited, and so there is
    // nothing to swap.
    const BOOL hasTwoColors = !isEmpty && type - 1 != ZynGradientNone && type - 1 != ZynGradientBevel;
    m_btnColor1.EnableWindow(!isEmpty);
    DialogItem(*this, IDC_BRUSH_OPACITY).EnableWindow(!isEmpty);
    m_btnColor2.EnableWindow(hasTwoColors);
    DialogItem(*this, IDC_BRUSH_SWAP).EnableWindow(hasTwoColors);
    m_preview.Invalidate(FALSE);
}

void CZynEditBrushDlg::OnSwap()
{
    const COLORREF first = m_btnColor1.GetColor();
    m_btnColor1.SetColor(m_btnColor2.GetColor());
    m_btnColor2.SetColor(first);
    // The buttons only hold the colours; this call carries them over into m_brush and the preview.
    UpdateBrush();
}

void CZynEditBrushDlg::OnHScroll(UINT code, UINT position, CScrollBar* scrollBar)
{
    // The opacity slider reports its moves by WM_HSCROLL. UpdateBrush reads the position from the
    // control, so the arguments matter to the base class only.
    CZynDialog::OnHScroll(code, position, scrollBar);
    UpdateBrush();
}

// --- The preview

BEGIN_MESSAGE_MAP(CZynBrushPreview, CZynStatic)
ON_WM_PAINT()
END_MESSAGE_MAP()

// Squares show how much of the ground is seen through the brush.
void CZynBrushPreview::OnPaint()
{
    CPaintDC paint(this);
    CZynMemoryDC memory(paint, this);
    CDC& dc = memory.GetDC();
    CRect client;
    GetClientRect(client);
    constexpr int Square = 8;
    dc.FillSolidRect(client, RGB(255, 255, 255));
    // Odd rows start one square further right: at y = 8 the grey squares begin at x = 8, 24, 40,
    // at y = 0 they begin at 0, 16, 32.
    for (int y = 0; y < client.bottom; y += Square)
        for (int x = y / Square % 2 * Square; x < client.right; x += 2 * Square)
            dc.FillSolidRect(CRect(x, y, x + Square, y + Square), RGB(192, 192, 192));
    // Made at the first painting and kept for the next ones; if it can't be made, the squares and
    // the frame are still drawn.
    if (!m_manager)
        m_manager.reset(CZynGraphicsManager::CreateManager());
    if (m_manager && m_pBrush && !m_pBrush->IsFullyEmpty()) {
        m_manager->BindDCAndRect(&dc, client);
        if (m_manager->BeginDraw()) {
            m_manager->FillRectangle(CZynRect(client), *m_pBrush);
            m_manager->EndDraw();
        }
    }
    dc.Draw3dRect(client, SystemInfo().m_clrBarShadow, SystemInfo().m_clrBarShadow);
}
