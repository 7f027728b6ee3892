/*
 * A dialog for painting a toolbar image, with tools, a colour bar and a preview. The paint area
 * holds the current tool and colour: the handlers here set them, and the tool buttons read them
 * back when the dialog is idle. Clearing and pasting draw straight into the bitmap the caller
 * passed, so they take effect there at once. OnPaint draws the preview from that same bitmap, and
 * whatever changes it has to call RedrawPreview.
 */
#include "dialogs/customize/ZynImageEditDlg.h"

#include "core/TranslatedText.h"
#include "core/ZynCommonTools.h"
#include "core/ZynResourceScope.h"
#include "drawing/ZynGdiPainter.h"
#include "drawing/ZynPngBitmap.h"
#include "drawing/ZynSelectors.h"
#include "platform/mfc/DialogItem.h"
#include "resources/customize/Ids.h"

IMPLEMENT_DYNAMIC(CZynImageEditDlg, CZynDialog)

BEGIN_MESSAGE_MAP(CZynImageEditDlg, CZynDialog)
ON_WM_PAINT()
ON_MESSAGE(WM_KICKIDLE, &CZynImageEditDlg::OnKickIdle)
ON_MESSAGE(WM_DPICHANGED, &CZynImageEditDlg::OnDpiChanged)
ON_COMMAND_RANGE(ID_IMAGE_FILL, ID_IMAGE_ELLIPSE, &CZynImageEditDlg::OnTool)
ON_UPDATE_COMMAND_UI_RANGE(ID_IMAGE_FILL, ID_IMAGE_ELLIPSE, &CZynImageEditDlg::OnUpdateTool)
ON_COMMAND(ID_IMAGE_COPY, &CZynImageEditDlg::OnCopy)
ON_COMMAND(ID_IMAGE_PASTE, &CZynImageEditDlg::OnPaste)
ON_UPDATE_COMMAND_UI(ID_IMAGE_PASTE, &CZynImageEditDlg::OnUpdatePaste)
ON_COMMAND(ID_IMAGE_CLEAR, &CZynImageEditDlg::OnClear)
ON_COMMAND(IDC_IMAGE_COLORS, &CZynImageEditDlg::OnColorChosen)
END_MESSAGE_MAP()

namespace
{

using Area = CZynImagePaintArea;

// Whatever isn't listed is the pencil, including that tool's own command.
int ToolOf(UINT command)
{
    switch (command) {
    case ID_IMAGE_FILL: return Area::Fill;
    case ID_IMAGE_PICK: return Area::PickColor;
    case ID_IMAGE_LINE: return Area::Line;
    case ID_IMAGE_RECTANGLE: return Area::Rectangle;
    case ID_IMAGE_ELLIPSE: return Area::Ellipse;
    default: return Area::Pencil;
    }
}

// These three can't be used without a colour; OnUpdateTool and OnColorChosen both rely on this.
bool IsShape(int tool)
{
    return tool == Area::Line || tool == Area::Rectangle || tool == Area::Ellipse;
}

// The system's default colours without the four that 16-colour displays lack.
void CreateSixteenColorPalette(CPalette& palette)
{
    PALETTEENTRY entries[20] = {};
    ::GetPaletteEntries(HPALETTE(::GetStockObject(DEFAULT_PALETTE)), 0, 20, entries);
    // Entries 8 to 11 are the four to drop. The last eight move over them, from 12..19 to 8..15,
    // and the first 16 are then the palette.
    std::copy(entries + 12, entries + 20, entries + 8);
    // LOGPALETTE has room for one entry only; the 15 behind it make up the 16 it announces.
    struct {
        LOGPALETTE palette{0x300, 16, {}};
        PALETTEENTRY more[15];
    } data;
    std::copy(entries, entries + 16, data.palette.palPalEntry);
    palette.CreatePalette(&data.palette);
}

}

CZynImageEditDlg::CZynImageEditDlg(CBitmap* bitmap, CWnd* parent, int bitsPerPixel)
    : CZynDialog(IDD_IMAGE_EDITOR, parent), m_pBitmap(bitmap), m_nBitsPerPixel(bitsPerPixel)
{
    m_bPreferLibraryResources = TRUE;
    m_Support.FollowTheme();
    BITMAP record{};
    bitmap->GetBitmap(&record);
    m_sizeImage = CSize(record.bmWidth, std::abs(record.bmHeight));
    // A depth of -1 means that of the bitmap itself. It decides which colours CreateColorBar
    // offers.
    if (m_nBitsPerPixel == -1)
        m_nBitsPerPixel = record.bmBitsPixel;
}

void CZynImageEditDlg::DoDataExchange(CDataExchange* dx)
{
    CZynDialog::DoDataExchange(dx);
    DDX_Control(dx, IDC_PAINT_AREA, m_PaintArea);
}

// --- Setting up

BOOL CZynImageEditDlg::OnInitDialog()
{
    CZynDialog::OnInitDialog();
    const BOOL isRTL = CZynCommonTools::IsWindowRTL(AfxGetMainWnd());
    if (isRTL)
        ModifyStyleEx(0, WS_EX_LAYOUTRTL);
    const CZynResourceScope resources;
    if (!CreateToolBar() || !CreateColorBar())
        return TRUE;
    if (isRTL)
        m_PaintArea.ModifyStyleEx(WS_EX_LAYOUTRTL, 0); // images aren't mirrored
    m_PaintArea.ModifyStyle(WS_TABSTOP, 0);
    m_PaintArea.SetBitmap(m_pBitmap);
    // Needs the bitmap to be set, since the window takes the size of its content.
    PlacePaintArea();
    // Hidden but not removed: CalcPreviewRect takes the preview's position from this control, also
    // after a change of DPI.
    DialogItem(*this, IDC_IMAGE_PREVIEW).ShowWindow(SW_HIDE);
    CalcPreviewRect();
    // Gives the tool buttons their state before the dialog is first seen.
    OnKickIdle(0, 0);
    return TRUE;
}

void CZynImageEditToolBar::AdjustSizeImmediate(BOOL)
{
    // The width of three columns makes the buttons wrap into rows of three.
    const CSize size = CalcSize(3 * GetColumnWidth(), FALSE);
    CRect inside(0, 0, 0, 0); // of a window without size: what its borders take
    CalcInsideRect(inside, TRUE);
    // Taking borders off an empty rectangle leaves negative sizes, so subtracting them adds the
    // borders: with 2 on each side, inside is -4 wide, and 66 becomes 70.
    SetWindowPos(nullptr, 0, 0, size.cx - inside.Width(), size.cy - inside.Height(),
                 SWP_NOMOVE | SWP_NOZORDER | SWP_NOACTIVATE);
    LayoutButtons();
}

void CZynImageEditToolBar::OnChangeVisualManager()
{
    CZynToolBar::OnChangeVisualManager();
    if (m_hWnd)
        AdjustSizeImmediate(); // the buttons have other margins
}

// The template marks places for the bars with controls, which are hidden here and only lend their
// rectangle, in client coordinates. The id must be that of such a control.
CRect CZynImageEditDlg::GetPlace(int id)
{
    CWnd* placeholder = GetDlgItem(id);
    placeholder->ShowWindow(SW_HIDE);
    CRect rect;
    placeholder->GetWindowRect(rect);
    ScreenToClient(rect);
    return rect;
}

BOOL CZynImageEditDlg::CreateToolBar()
{
    const CRect rect = GetPlace(IDC_IMAGE_TOOLS);
    if (!m_wndToolBar.CreateEx(this, TBSTYLE_FLAT | TBSTYLE_TRANSPARENT,
                               WS_CHILD | WS_VISIBLE | WS_CLIPSIBLINGS | CBRS_TOP | CBRS_TOOLTIPS | CBRS_FLYBY,
                               CRect(0, 0, 0, 0)))
        return FALSE;
    m_wndToolBar.SetBarStyle(m_wndToolBar.GetBarStyle() & ~DWORD(CBRS_GRIPPER | CBRS_BORDER_ANY));
    // The owner gets the commands of the buttons, so they arrive in this dialog's message map.
    m_wndToolBar.SetOwner(this);
    m_wndToolBar.m_bVisualManagerStyle = m_Support.IsThemedLook();
    CZynToolBarImageIds images;
    images.m_nImages = IDR_IMAGE_TOOL_IMAGES;
    if (!m_wndToolBar.LoadToolBarEx(IDR_IMAGE_TOOLS, images, TRUE))
        return FALSE;
    // This sets only the position, and AdjustSizeImmediate only the size, which it can work out
    // only once the buttons are loaded.
    m_wndToolBar.SetWindowPos(&wndTop, rect.left, rect.top, 0, 0, SWP_NOSIZE | SWP_NOACTIVATE);
    m_wndToolBar.AdjustSizeImmediate();
    return TRUE;
}

BOOL CZynImageEditDlg::CreateColorBar()
{
    const CRect rect = GetPlace(IDC_IMAGE_COLORS);
    CPalette palette;
    const bool isDeep = m_nBitsPerPixel > 8;
    if (isDeep) {
        // Painting with no colour needs an alpha channel, so it is offered only from 32 bits on.
        if (m_nBitsPerPixel >= 32)
            m_wndColorBar.EnableAutomaticButton(LoadTranslatedText(IDS_NO_COLOR), NoColor);
        m_wndColorBar.EnableOtherButton(LoadTranslatedText(IDS_OTHER_COLOR));
    } else {
        CreateSixteenColorPalette(palette);
    }
    if (!m_wndColorBar.CreateControl(this, rect, IDC_IMAGE_COLORS, isDeep ? 5 : 4, isDeep ? nullptr : &palette))
        return FALSE;
    m_wndColorBar.m_bVisualManagerStyle = m_Support.IsThemedLook();
    m_wndColorBar.SetColor(0);
    return TRUE;
}

// The window ends where the last cells do.
void CZynImageEditDlg::PlacePaintArea()
{
    const CSize size = m_PaintArea.GetContentSize();
    m_PaintArea.SetWindowPos(nullptr, 0, 0, size.cx, size.cy, SWP_NOMOVE | SWP_NOZORDER | SWP_NOACTIVATE);
}

LRESULT CZynImageEditDlg::OnDpiChanged(WPARAM wParam, LPARAM lParam)
{
    // The default handling goes first, because the preview is placed by a control that may be
    // moved by it.
    const LRESULT result = Default();
    CalcPreviewRect();
    RedrawWindow(nullptr, nullptr, RDW_INVALIDATE | RDW_ERASE | RDW_ALLCHILDREN);
    return result;
}

// --- The preview

void CZynImageEditDlg::CalcPreviewRect()
{
    CRect place;
    DialogItem(*this, IDC_IMAGE_PREVIEW).GetWindowRect(place);
    ScreenToClient(place);
    const CSize size(CZynCommonTools::ScalePointByDpi(m_sizeImage.cx, m_sizeImage.cy, this));
    const int margin = CZynCommonTools::ScaleByDpi(4, this);
    // Set in by the margin that OnPaint adds again for the frame, which so begins at the corner of
    // the placeholder. At 150 percent, an image of 16 by 16 is shown as 24 by 24 with a margin of
    // 6.
    m_rectPreview = CRect(place.TopLeft() + CPoint(margin, margin), size);
}

void CZynImageEditDlg::RedrawPreview()
{
    InvalidateRect(m_rectPreview);
}

void CZynImageEditDlg::EraseArea(CDC* dc, const CRect& rect)
{
    // The plain button colour serves without a themed look, and also when the theme didn't fill
    // the area.
    if (!m_Support.IsThemedLook() || !FillBackground(dc, rect))
        dc->FillSolidRect(rect, SystemInfo().m_clrBtnFace);
}

void CZynImageEditDlg::OnPaint()
{
    CPaintDC dc(this);
    const COLORREF border = SystemInfo().m_clrBtnShadow;
    CRect frame = m_rectPreview;
    const int margin = CZynCommonTools::ScaleByDpi(4, this);
    frame.InflateRect(margin, margin);
    dc.Draw3dRect(frame, border, border);
    // The colour bar has no window if creating the tool bar or the bar itself failed.
    if (m_wndColorBar.m_hWnd) {
        m_wndColorBar.GetWindowRect(frame);
        ScreenToClient(frame);
        frame.InflateRect(1, 1);
        dc.Draw3dRect(frame, border, border);
    }

    CZynBitmapDC image(*m_pBitmap);
    const CRect rect = m_rectPreview;
    EraseArea(&dc, rect); // soft edges aren't to lie on those of the last time
    dc.SetStretchBltMode(HALFTONE);
    // With alpha the image is blended by it. Otherwise the colour Area::Transparent marks the
    // empty pixels and is left out, so the background shows through.
    if (m_PaintArea.HasAlpha())
        CZynGdiPainter::DrawAlpha(&dc, rect, &image, CRect(CPoint(0, 0), m_sizeImage));
    else
        ::TransparentBlt(dc, rect.left, rect.top, rect.Width(), rect.Height(), image, 0, 0, m_sizeImage.cx,
                         m_sizeImage.cy, Area::Transparent);
}

// --- Tools and colours

LRESULT CZynImageEditDlg::OnKickIdle(WPARAM, LPARAM)
{
    // MFC sends WM_KICKIDLE while a modal dialog is idle; the buttons are updated from here, which
    // leads to OnUpdateTool and OnUpdatePaste.
    for (int i = 0; m_wndToolBar.m_hWnd && i < m_wndToolBar.GetCount(); i++)
        m_wndToolBar.UpdateButton(i);
    return 0;
}

void CZynImageEditDlg::OnTool(UINT command)
{
    m_PaintArea.m_nTool = ToolOf(command);
}

void CZynImageEditDlg::OnUpdateTool(CCmdUI* cmdUI)
{
    const int tool = ToolOf(cmdUI->m_nID);
    const BOOL isNoColor = m_PaintArea.HasAlpha() && m_wndColorBar.GetColor() == NoColor;
    // With no colour chosen, shapes are disabled, while pencil, fill and picking stay usable.
    cmdUI->Enable(!isNoColor || !IsShape(tool));
    cmdUI->SetCheck(tool == m_PaintArea.m_nTool);
}

void CZynImageEditDlg::OnColorChosen()
{
    const COLORREF color = m_wndColorBar.GetColor();
    m_PaintArea.SetColor(color);
    // The current tool would be disabled by this choice, so the pencil takes its place.
    if (color == NoColor && m_PaintArea.HasAlpha() && IsShape(m_PaintArea.m_nTool))
        m_PaintArea.m_nTool = Area::Pencil;
}

void CZynImageEditDlg::OnColorPicked(COLORREF clr)
{
    m_wndColorBar.SetColor(clr);
    m_PaintArea.SetColor(clr);
    // Picking is done once; the next click is to draw with the colour found.
    m_PaintArea.m_nTool = Area::Pencil;
}

// --- The whole image

void CZynImageEditDlg::OnClear()
{
    CZynBitmapDC(*m_pBitmap).FillSolidRect(CRect(CPoint(0, 0), m_sizeImage), Area::Transparent);
    // BLACKNESS sets every bit to zero, alpha included, which makes the pixels fully transparent.
    // The fill above does its work for bitmaps without alpha.
    if (m_PaintArea.HasAlpha())
        CZynBitmapDC(*m_pBitmap).PatBlt(0, 0, m_sizeImage.cx, m_sizeImage.cy, BLACKNESS);
    m_PaintArea.Invalidate();
    RedrawPreview();
}

void CZynImageEditDlg::OnCopy()
{
    CZynImageStrip strip;
    // The strip gets a copy, so it has no hold on the caller's bitmap.
    strip.SetBitmap(CZynImageStrip::CopyBitmap(*m_pBitmap), m_sizeImage);
    strip.CopyToClipboard(0);
}

void CZynImageEditDlg::OnUpdatePaste(CCmdUI* cmdUI)
{
    cmdUI->Enable(::IsClipboardFormatAvailable(CF_BITMAP));
}

// As PNG where there is one, since only that is sure to carry alpha.
HBITMAP CZynImageEditDlg::GetClipboardImage()
{
    // The result belongs to the caller, and is null if the clipboard has no usable image. A PNG
    // that can't be read isn't the end: the plain bitmap is tried next.
    const auto png = CLIPFORMAT(::RegisterClipboardFormatW(u"PNG"));
    COleDataObject data;
    if (data.AttachClipboard() && data.IsDataAvailable(png)) {
        const std::unique_ptr<CFile> file(data.GetFileData(png));
        CZynPngBitmap image;
        if (file && image.LoadFromFile(*file)) {
            auto bitmap = HBITMAP(image.Detach());
            // PNG stores colours that aren't multiplied by their alpha, while blending expects
            // them to be.
            CZynImageStrip().PreMultiplyAlpha(bitmap);
            return bitmap;
        }
    }
    if (!OpenClipboard())
        return nullptr;
    // The clipboard owns the handle it returns, so the image is copied before the clipboard is
    // closed.
    HBITMAP bitmap = CZynImageStrip::CopyBitmap(HBITMAP(::GetClipboardData(CF_BITMAP)));
    ::CloseClipboard();
    return bitmap;
}

void CZynImageEditDlg::OnPaste()
{
    CBitmap pasted, source;
    // Attached so that the clipboard's image is deleted on each way out; source holds the 32-bit
    // version that DrawAlpha draws.
    pasted.Attach(GetClipboardImage());
    source.Attach(CZynGdiPainter::BitmapTo32bpp(pasted, NoColor, TRUE));
    BITMAP record{};
    if (!source.GetSafeHandle() || !source.GetBitmap(&record)) {
        AfxMessageBox(LoadTranslatedText(IDS_CANNOT_PASTE_IMAGE));
        return;
    }
    // Nothing is scaled. In an image 16 wide, a pasted one of 10 starts at 3, and one of 32 is cut
    // to its left 16 columns and starts at 0.
    const CSize size(std::min<int>(record.bmWidth, m_sizeImage.cx),
                     std::min<int>(std::abs(record.bmHeight), m_sizeImage.cy));
    const CPoint place((m_sizeImage.cx - size.cx) / 2, (m_sizeImage.cy - size.cy) / 2);
    CZynBitmapDC from(source), to(*m_pBitmap);
    // Without alpha the old picture is wiped first. With alpha it stays, and shows wherever the
    // pasted image is transparent.
    if (!m_PaintArea.HasAlpha())
        to.FillSolidRect(CRect(CPoint(0, 0), m_sizeImage), Area::Transparent);
    CZynGdiPainter::DrawAlpha(&to, CRect(place, size), &from, CRect(CPoint(0, 0), size));
    m_PaintArea.Invalidate();
    RedrawPreview();
}

BOOL CZynImageEditDlg::PreTranslateMessage(MSG* msg)
{
    if (msg->message == WM_KEYDOWN) {
        const bool isCtrl = ::GetKeyState(VK_CONTROL) < 0, isShift = ::GetKeyState(VK_SHIFT) < 0;
        const WPARAM key = msg->wParam;
        if (isCtrl && (key == VK_INSERT || key == 'C')) {
            OnCopy();
            return TRUE;
        }
        // The same condition enables the paste button, so the keys do nothing here when that
        // button is disabled, instead of bringing up the message of OnPaste.
        if (((isCtrl && key == 'V') || (isShift && key == VK_INSERT)) && ::IsClipboardFormatAvailable(CF_BITMAP)) {
            OnPaste();
            return TRUE;
        }
    }
    return CZynDialog::PreTranslateMessage(msg);
}
