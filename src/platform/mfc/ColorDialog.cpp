/*
 * Lets the user pick a colour by hue and saturation in a field, by brightness in a strip, or by
 * typing red, green and blue. Mouse and keyboard input both become a shade and go through
 * SetShade, which stores it, derives the colour, and repaints the three parts. The parts keep no
 * colour of their own: they read the dialog's shade when they paint. ShadeAt turns a point into a
 * shade for painting and for the mouse alike, so a click picks what was drawn there.
 */
#include "platform/mfc/ColorDialog.h"

#include <algorithm>
#include <cmath>
#include <vector>

#include "platform/mfc/ColorDialogIds.h"
#include "platform/mfc/Dc.h"
#include "platform/mfc/SystemDialogs.h"

IMPLEMENT_DYNAMIC(CColorDialog, CDialog)

BEGIN_MESSAGE_MAP(CColorDialog, CDialog)
ON_EN_CHANGE(AFX_IDC_COLOR_RED, &CColorDialog::OnChannelChanged)
ON_EN_CHANGE(AFX_IDC_COLOR_GREEN, &CColorDialog::OnChannelChanged)
ON_EN_CHANGE(AFX_IDC_COLOR_BLUE, &CColorDialog::OnChannelChanged)
END_MESSAGE_MAP()

BEGIN_MESSAGE_MAP(CColorDialog::Part, CStatic)
ON_WM_PAINT()
ON_WM_LBUTTONDOWN()
ON_WM_LBUTTONUP()
ON_WM_MOUSEMOVE()
END_MESSAGE_MAP()

CColorDialog::CColorDialog(COLORREF initColor, DWORD, CWnd* parentWnd)
    : CDialog(UINT(AFX_IDD_COLOR), parentWnd), m_color(initColor & 0xFFFFFF), m_shade(ToShade(m_color)),
      m_field(*this, AFX_IDC_COLOR_FIELD), m_strip(*this, AFX_IDC_COLOR_STRIP), m_swatch(*this, AFX_IDC_COLOR_SWATCH)
{
}

void CColorDialog::DoDataExchange(CDataExchange* dx)
{
    CDialog::DoDataExchange(dx);
    DDX_Control(dx, AFX_IDC_COLOR_FIELD, m_field);
    DDX_Control(dx, AFX_IDC_COLOR_STRIP, m_strip);
    DDX_Control(dx, AFX_IDC_COLOR_SWATCH, m_swatch);
}

BOOL CColorDialog::OnInitDialog()
{
    CDialog::OnInitDialog();
    platform::TakeLookOfProgram(*this);
    // The constructor only stored the colour. Now that the boxes and parts have windows, the same
    // shade is set again to fill and paint them.
    SetShade(m_shade);
    return TRUE;
}

// --- Colours

CColorDialog::Shade CColorDialog::ToShade(COLORREF color)
{
    const double red = GetRValue(color) / 255.0, green = GetGValue(color) / 255.0, blue = GetBValue(color) / 255.0;
    const double high = std::max({red, green, blue}), range = high - std::min({red, green, blue});
    // Black has no highest channel to divide by, so its saturation is 0. Any grey has a range of 0
    // and keeps hue 0.
    Shade shade{0, high > 0 ? range / high : 0, high};
    if (range > 0) {
        const double sixth = high == red     ? (green - blue) / range
                             : high == green ? 2 + (blue - red) / range
                                             : 4 + (red - green) / range;
        // Just below red the sixth is negative and wraps round: RGB(255, 0, 128) gives about -0.5,
        // hence hue 0.92.
        shade.hue = sixth < 0 ? sixth / 6 + 1 : sixth / 6;
    }
    return shade;
}

COLORREF CColorDialog::ToColor(const Shade& shade)
{
    // The share says how far a channel falls below the brightest one. For pure red (hue 0, the
    // rest 1) the places are 5, 3 and 1, the shares 0, 1 and 1, and the channels 255, 0 and 0.
    auto channel = [&shade](int offset) {
        const double place = std::fmod(offset + shade.hue * 6, 6);
        const double share = std::clamp(std::min(place, 4 - place), 0.0, 1.0);
        return BYTE(std::lround(255 * shade.value * (1 - shade.saturation * share)));
    };
    return RGB(channel(5), channel(3), channel(1));
}

void CColorDialog::SetCurrentColor(COLORREF clr)
{
    SetShade(ToShade(clr));
}

void CColorDialog::SetShade(const Shade& shade, bool updateEdits)
{
    // The shade is kept as given and not worked out again from the rounded colour, since grey or
    // black would lose its hue.
    m_shade = shade;
    m_color = ToColor(shade);
    if (!m_hWnd)
        return;
    if (updateEdits) {
        // Setting a box sends its change notice at once. Without the flag, OnChannelChanged would
        // read a mix of new and old channels.
        m_isUpdating = true;
        SetDlgItemInt(AFX_IDC_COLOR_RED, GetRValue(m_color));
        SetDlgItemInt(AFX_IDC_COLOR_GREEN, GetGValue(m_color));
        SetDlgItemInt(AFX_IDC_COLOR_BLUE, GetBValue(m_color));
        m_isUpdating = false;
    }
    for (Part* part : {&m_field, &m_strip, &m_swatch})
        part->Invalidate(FALSE);
}

void CColorDialog::OnChannelChanged()
{
    if (m_isUpdating)
        return;
    // Numbers above 255 count as 255, and an empty box as 0. The boxes are not written back, so
    // the text stays as it is being typed.
    auto channel = [this](int id) { return BYTE(std::min(GetDlgItemInt(id, nullptr, FALSE), 255U)); };
    SetShade(ToShade(RGB(channel(AFX_IDC_COLOR_RED), channel(AFX_IDC_COLOR_GREEN), channel(AFX_IDC_COLOR_BLUE))),
             false);
}

// --- The parts

CColorDialog::Shade CColorDialog::Part::ShadeAt(CPoint point, CSize size) const
{
    // Dividing by the size less one puts the last pixel at exactly 1; a part one pixel wide
    // divides by 1 instead of 0. Points outside, which a drag can reach, are held to the edge.
    const double x = std::clamp(double(point.x) / std::max<int>(size.cx - 1, 1), 0.0, 1.0);
    const double y = std::clamp(double(point.y) / std::max<int>(size.cy - 1, 1), 0.0, 1.0);
    Shade shade = m_dialog.m_shade;
    if (m_id == AFX_IDC_COLOR_FIELD)
        return {x, 1 - y, shade.value};
    if (m_id == AFX_IDC_COLOR_STRIP)
        shade.value = 1 - y;
    return shade;
}

void CColorDialog::Part::OnPaint()
{
    CPaintDC dc(this);
    CRect client;
    GetClientRect(client);
    const CSize size = client.Size();
    std::vector<DWORD> pixels;
    for (int y = 0; y < size.cy; y++) {
        for (int x = 0; x < size.cx; x++) {
            Shade shade = ShadeAt(CPoint(x, y), size);
            if (m_id == AFX_IDC_COLOR_FIELD)
                shade.value = 1; // black would hide which hue is where
            const COLORREF color = ToColor(shade);
            // A COLORREF has red in its lowest byte, a 32-bit bitmap has blue there, so 0x0000FF
            // for red becomes 0xFF0000.
            pixels.push_back(DWORD(GetRValue(color)) << 16 | DWORD(GetGValue(color)) << 8 | GetBValue(color));
        }
    }
    BITMAPINFO info{};
    info.bmiHeader.biSize = sizeof info.bmiHeader;
    info.bmiHeader.biWidth = size.cx;
    // A negative height means that the first row is the top one, the order in which the pixels
    // were gathered.
    info.bmiHeader.biHeight = -size.cy;
    info.bmiHeader.biPlanes = 1;
    info.bmiHeader.biBitCount = 32;
    ::SetDIBitsToDevice(dc, 0, 0, DWORD(size.cx), DWORD(size.cy), 0, 0, 0, UINT(size.cy), pixels.data(), &info,
                        DIB_RGB_COLORS);

    const Shade& shade = m_dialog.m_shade;
    // The marks reverse ShadeAt: in a field 101 pixels wide, hue 0.5 is at x 50. A white frame
    // around a black one shows on any colour.
    const int x = int(shade.hue * (size.cx - 1));
    if (m_id == AFX_IDC_COLOR_FIELD) {
        const int y = int((1 - shade.saturation) * (size.cy - 1));
        dc.Draw3dRect(CRect(x - 4, y - 4, x + 5, y + 5), RGB(255, 255, 255), RGB(255, 255, 255));
        dc.Draw3dRect(CRect(x - 3, y - 3, x + 4, y + 4), 0, 0);
    } else if (m_id == AFX_IDC_COLOR_STRIP) {
        const int y = int((1 - shade.value) * (size.cy - 1));
        dc.Draw3dRect(CRect(0, y - 3, size.cx, y + 4), RGB(255, 255, 255), RGB(255, 255, 255));
        dc.Draw3dRect(CRect(1, y - 2, size.cx - 1, y + 3), 0, 0);
    }
}

void CColorDialog::Part::OnLButtonDown(UINT flags, CPoint point)
{
    if (m_id == AFX_IDC_COLOR_SWATCH)
        return;
    // The capture has to come first, because OnMouseMove ignores moves without it. Calling that
    // directly makes a plain click pick a colour too.
    SetCapture();
    OnMouseMove(flags, point);
}

void CColorDialog::Part::OnLButtonUp(UINT, CPoint)
{
    if (GetCapture() == this)
        ReleaseCapture();
}

void CColorDialog::Part::OnMouseMove(UINT, CPoint point)
{
    if (GetCapture() != this)
        return;
    CRect client;
    GetClientRect(client);
    Shade shade = ShadeAt(point, client.Size());
    // A hue that is picked while all is black would stay unseen.
    if (m_id == AFX_IDC_COLOR_FIELD && shade.value == 0)
        shade.value = 1;
    m_dialog.SetShade(shade);
}
