/*
 * Lets the user change the picture and text of one button, working on copies of its state until
 * OnOK checks them and writes them back. The handlers change the flags and m_nSelectedImage, and
 * UpdateControls derives from them what is enabled. The picture list reports a changed selection
 * by a command that sets m_nSelectedImage, also when code here made the selection, so the order of
 * the two matters. New, edited and imported pictures don't wait for OnOK: they go into the user's
 * strip at once, then into the scaled strip, and then the list is rebuilt or repainted.
 */
#include "dialogs/customize/ZynButtonAppearanceDlg.h"

#include "app/ZynUserTool.h"
#include "app/ZynUserToolsManager.h"
#include "app/ZynWinApp.h"
#include "bars/toolbars/ZynToolBar.h"
#include "bars/toolbars/ZynToolbarButton.h"
#include "core/TranslatedText.h"
#include "core/ZynCommandManager.h"
#include "core/ZynCommonTools.h"
#include "core/ZynMessages.h"
#include "core/ZynUILanguageManager.h"
#include "core/ZynValueScope.h"
#include "dialogs/ZynFileDialogEx.h"
#include "dialogs/ZynMessageBox.h"
#include "dialogs/customize/ZynImageEditDlg.h"
#include "dialogs/customize/ZynToolbarCustomize.h"
#include "drawing/ZynGdiPainter.h"
#include "drawing/ZynSelectors.h"
#include "platform/mfc/DialogItem.h"
#include "resources/customize/Ids.h"
#include "svg/ZynSVG.h"
#include "svg/ZynSVGImageList.h"

IMPLEMENT_DYNAMIC(CZynButtonAppearanceDlg, CZynDialog)

BEGIN_MESSAGE_MAP(CZynButtonAppearanceDlg, CZynDialog)
ON_WM_PAINT()
ON_MESSAGE(WM_DPICHANGED, &CZynButtonAppearanceDlg::OnDpiChanged)
ON_COMMAND(IDC_IMAGE_ONLY, &CZynButtonAppearanceDlg::OnShowChosen)
ON_COMMAND(IDC_TEXT_ONLY, &CZynButtonAppearanceDlg::OnShowChosen)
ON_COMMAND(IDC_IMAGE_AND_TEXT, &CZynButtonAppearanceDlg::OnShowChosen)
ON_COMMAND(IDC_USE_USER_IMAGE, &CZynButtonAppearanceDlg::OnUseUserImage)
ON_COMMAND(IDC_USE_DEFAULT_IMAGE, &CZynButtonAppearanceDlg::OnUseDefaultImage)
ON_COMMAND(IDC_NEW_IMAGE, &CZynButtonAppearanceDlg::OnNewImage)
ON_COMMAND(IDC_EDIT_IMAGE, &CZynButtonAppearanceDlg::OnEditImage)
ON_COMMAND(IDC_USER_IMAGES, &CZynButtonAppearanceDlg::OnImageSelected)
ON_CONTROL(BN_DOUBLECLICKED, IDC_USER_IMAGES, &CZynButtonAppearanceDlg::OnImageDoubleClicked)
END_MESSAGE_MAP()

CZynButtonAppearanceDlg::CZynButtonAppearanceDlg(CZynToolbarButton* button, CZynImageStrip* userImages,
                                                 CZynImageStrip* scaledImages, CWnd* parent, int firstImage,
                                                 BOOL menuMode)
    : CZynDialog(IDD_BUTTON_APPEARANCE, parent), m_pButton(button), m_pUserImages(userImages),
      m_pScaledImages(scaledImages), m_nFirstImage(firstImage), m_bMenuMode(menuMode),
      m_nSelectedImage(button->GetImage()), m_wndImages(!HasScaledImages())
{
    m_bPreferLibraryResources = TRUE;
    m_Support.FollowTheme();
    if (CZynUserToolsManager* tools = GetUserToolsManager())
        m_pUserTool = tools->FindTool(button->m_nID);
    // A command with neither a default image nor a user tool leaves just the user's images to
    // choose from, so the dialog starts with those even if the button isn't marked for them.
    m_bUseUserImage = button->m_bUserButton || (!m_pUserTool && GetDefaultImage() < 0);
    // On a menu the command manager can suppress the image for the whole command, so the button's
    // own flag isn't enough. OnOK stores the choice in the same place.
    m_bShowImage = button->m_bImage && !(menuMode && GetCommandManager()->IsMenuItemWithoutImage(button->m_nID));
    // Menu items and buttons with text below count as showing text whatever m_bText says;
    // OnInitDialog disables the choice of an image alone for them.
    m_bShowText = menuMode || button->m_bTextBelow || button->m_bText;
}

CZynButtonAppearanceDlg::~CZynButtonAppearanceDlg() = default;

int CZynButtonAppearanceDlg::GetDefaultImage() const
{
    return GetCmdImage(m_pButton->m_nID, FALSE);
}

// The first exchange ties m_wndImages to its control, so the list has no window before the base
// class's OnInitDialog. m_strText is still empty then, which is why OnInitDialog ends with an
// exchange of its own.
void CZynButtonAppearanceDlg::DoDataExchange(CDataExchange* dx)
{
    CZynDialog::DoDataExchange(dx);
    DDX_Control(dx, IDC_USER_IMAGES, m_wndImages);
    DDX_Text(dx, IDC_BUTTON_TEXT, m_strText);
}

BOOL CZynButtonAppearanceDlg::OnInitDialog()
{
    CZynDialog::OnInitDialog();
    if (CZynCommonTools::IsWindowRTL(AfxGetMainWnd()))
        ModifyStyleEx(0, WS_EX_LAYOUTRTL);

    auto enable = [this](int id, BOOL on) { DialogItem(*this, id).EnableWindow(on); };
    if (m_pUserImages) {
        // Selecting in the list calls OnImageSelected, which overwrites m_nSelectedImage. The
        // index is kept here and put back below, so it also survives if the default image is in
        // use and nothing gets selected.
        const int selected = m_nSelectedImage;
        // The constructor lets the list scale by itself only if there are no scaled images; the
        // strip chosen here has to agree with that, or pictures would be scaled twice or not at
        // all.
        m_wndImages.SetImages(HasScaledImages() ? m_pScaledImages : m_pUserImages);
        RebuildImageList();
        if (m_bUseUserImage)
            m_wndImages.SelectImage(selected);
        m_nSelectedImage = selected;
    } else if (m_nSelectedImage < 0) {
        // With no strip to choose from and no image on the button, text is all that can be shown.
        enable(IDC_IMAGE_ONLY, FALSE);
        enable(IDC_IMAGE_AND_TEXT, FALSE);
    }
    // A locked button is shown as using its default image, even if m_bUseUserImage is set.
    const bool isUserImage = m_bUseUserImage && !m_pButton->m_bLocked;
    CheckRadioButton(IDC_USE_USER_IMAGE, IDC_USE_DEFAULT_IMAGE,
                     isUserImage ? IDC_USE_USER_IMAGE : IDC_USE_DEFAULT_IMAGE);
    CheckRadioButton(IDC_IMAGE_ONLY, IDC_IMAGE_AND_TEXT,
                     !m_bShowImage ? IDC_TEXT_ONLY
                     : m_bShowText ? IDC_IMAGE_AND_TEXT
                                   : IDC_IMAGE_ONLY);
    // A button with neither image nor text has just been shown as text only. The flag has to
    // follow the radio button, or OnOK would accept an empty text.
    m_bShowText = m_bShowText || !m_bShowImage;

    m_strText = m_pButton->m_strText;
    // Menu texts carry their shortcut after a tab: "&Open\tCtrl+O" is edited as "&Open", while
    // "\tCtrl+O" waits in m_strSuffix until OnOK joins them again.
    if (const int tab = m_strText.Find(u'\t'); tab >= 0) {
        m_strSuffix = m_strText.Mid(tab);
        m_strText = m_strText.Left(tab);
    }
    if (CZynUILanguageManager* languages = GetUILanguageManager())
        languages->TranslateString(m_strText, CZynUILanguageManager::CommandLabel, m_pButton);
    m_strText.Replace(u"&& ", u"& "); // only a letter can be a key
    // Taken after the translation and the change of ampersands, so a text that the user leaves
    // alone compares equal in OnOK and the button keeps its own string.
    m_strInitialText = m_strText;

    CString description;
    // The description comes from the frame's message string for the command. Without a frame
    // window or a command it stays empty, and the control is cleared.
    CWnd* parent = m_pParentWnd ? m_pParentWnd : AfxGetMainWnd();
    if (CFrameWnd* frame = AfxGetSafeHwnd(parent) ? parent->GetTopLevelFrame() : nullptr;
        frame && m_pButton->HasCommand())
        frame->GetMessageString(m_pButton->m_nID, description);
    SetDlgItemText(IDC_COMMAND_DESCRIPTION, description);

    if (m_bMenuMode || m_pButton->m_bTextBelow)
        enable(IDC_IMAGE_ONLY, FALSE);
    DialogItem(*this, IDC_DEFAULT_IMAGE).ShowWindow(SW_HIDE); // the dialog draws in its place
    // The hidden control still has its place, from which the rectangle is taken. This has to come
    // before UpdateControls, which redraws that rectangle.
    CalcDefaultImageRect();
    UpdateControls();
    UpdateData(FALSE);
    return TRUE;
}

// System keys would open menus behind the dialog.
BOOL CZynButtonAppearanceDlg::PreTranslateMessage(MSG* msg)
{
    // Alt with another key, such as Alt+T, goes on to the dialog as a mnemonic. Alt alone and F10,
    // which Windows also sends as a system key, end here, and so do releases of system keys.
    const bool isMnemonic = msg->message == WM_SYSKEYDOWN && msg->wParam != VK_MENU && msg->wParam != VK_F10;
    if ((msg->message == WM_SYSKEYDOWN && !isMnemonic) || msg->message == WM_SYSKEYUP)
        return TRUE;
    return CZynDialog::PreTranslateMessage(msg);
}

// --- What can be chosen

BOOL CZynButtonAppearanceDlg::CanChangeImages() const
{
    // Strips made up of SVG pictures can be changed only if they keep the source text, since
    // ImportSVGImage hands that text on for editing.
    return m_pUserImages && !m_pUserImages->m_bReadOnly &&
           (!m_pUserImages->IsAllSVG() || m_pUserImages->m_bKeepSVGSource);
}

BOOL CZynButtonAppearanceDlg::HasScaledImages() const
{
    return m_pScaledImages && m_pScaledImages->GetCount() > 0;
}

// Has to run after a change of the flags or of m_bLocked's effect on them, as it sets the state of
// the controls from scratch. The Edit button also depends on the selection, so OnImageSelected
// updates that one by itself.
void CZynButtonAppearanceDlg::UpdateControls()
{
    const BOOL canHaveImage = m_bShowImage && !m_pButton->m_bLocked;
    const BOOL canUseUserImage = canHaveImage && m_pUserImages;
    const BOOL canChange = canHaveImage && m_bUseUserImage && CanChangeImages();
    // The text of a user tool can't be changed on a menu. Its default image, on the other hand,
    // can be chosen even while no image is shown, since a tool has an icon of its own.
    const std::pair<int, BOOL> controls[] = {
        {IDC_BUTTON_TEXT, m_bShowText && !(m_bMenuMode && m_pUserTool) && !m_bLockTexts},
        {IDC_USER_IMAGES, canUseUserImage && m_bUseUserImage},
        {IDC_NEW_IMAGE, canChange},
        {IDC_EDIT_IMAGE, canChange && m_nSelectedImage >= 0},
        {IDC_USE_USER_IMAGE, canUseUserImage},
        {IDC_USE_DEFAULT_IMAGE, m_pUserTool || (canHaveImage && GetDefaultImage() >= 0)},
    };
    for (const auto& [id, on] : controls)
        DialogItem(*this, id).EnableWindow(on);
    m_wndImages.Invalidate();
    // OnPaint leaves the default image out while m_bShowImage is off, so its place is erased and
    // painted anew at once.
    RedrawWindow(m_rectDefaultImage, nullptr, RDW_INVALIDATE | RDW_ERASE | RDW_UPDATENOW);
}

void CZynButtonAppearanceDlg::OnShowChosen()
{
    // Both flags are read from what is not checked: with image and text chosen, neither of the
    // other two buttons is checked and both flags become TRUE. At least one is set in each of the
    // three cases.
    m_bShowImage = !IsDlgButtonChecked(IDC_TEXT_ONLY);
    m_bShowText = !IsDlgButtonChecked(IDC_IMAGE_ONLY);
    UpdateControls();
}

void CZynButtonAppearanceDlg::OnUseUserImage()
{
    // Another click on the chosen radio button must not throw away the selected picture.
    if (m_bUseUserImage)
        return;
    m_bUseUserImage = TRUE;
    // The index so far may belong to the default images and means nothing in the user's strip. At
    // -1 OnOK refuses to close with an image shown until the user picks one.
    m_nSelectedImage = -1;
    m_wndImages.SelectImage(-1);
    UpdateControls();
}

void CZynButtonAppearanceDlg::OnUseDefaultImage()
{
    m_bUseUserImage = FALSE;
    m_wndImages.SelectImage(-1);
    // Has to follow SelectImage, whose notification sets the index to -1 if something was
    // selected.
    m_nSelectedImage = m_pButton->GetImage();
    UpdateControls();
}

// Runs inside the list's SelectButton, for clicks and keys as well as for SelectImage calls from
// this dialog. It isn't called if the selection stays the same.
void CZynButtonAppearanceDlg::OnImageSelected()
{
    const CZynToolbarButton* selected = m_wndImages.GetSelectedButton();
    m_nSelectedImage = selected ? selected->GetImage() : -1;
    DialogItem(*this, IDC_EDIT_IMAGE).EnableWindow(m_nSelectedImage >= 0 && CanChangeImages());
}

void CZynButtonAppearanceDlg::OnImageDoubleClicked()
{
    if (m_nSelectedImage >= 0 && CanChangeImages())
        OnEditImage();
}

// --- The user's images

void CZynButtonAppearanceDlg::RebuildImageList()
{
    // The list holds plain pointers to these buttons and still calls them while removing them, so
    // it has to let go before m_ListButtons destroys them. If one was selected, m_nSelectedImage
    // becomes -1 on the way.
    m_wndImages.RemoveButtons();
    m_ListButtons.clear();
    for (int i = m_nFirstImage; i < m_pUserImages->GetCount(); i++) {
        auto button = std::make_unique<CZynToolbarButton>();
        // The button carries the index in the strip, not its position in the list: with
        // m_nFirstImage 3 the first button has image 3. SelectImage and m_nSelectedImage count the
        // same way.
        button->SetImage(i);
        m_wndImages.AddButton(button.get());
        m_ListButtons.push_back(std::move(button));
    }
    m_wndImages.Invalidate();
}

// Copies the user's whole strip over the scaled one and scales the copy, so an index means the
// same picture in both. Call it after a change to the user's strip and before the list is drawn
// again. At scale 1 nothing is copied.
void CZynButtonAppearanceDlg::RefreshScaledImages()
{
    const double scale = CZynCommonTools::GetDpiScale(this);
    if (HasScaledImages() && scale != 1 && m_pUserImages->CopyTo(*m_pScaledImages))
        m_pScaledImages->Scale(scale, FALSE);
}

// Strips without alpha give the editor's own colour to what is transparent, and get theirs back afterwards.
namespace
{

// Changes exact matches only; a colour that differs by one step in a channel stays. The bitmap
// must not be selected into another device context meanwhile.
void ReplaceColor(HBITMAP bitmap, CSize size, COLORREF from, COLORREF to)
{
    CZynBitmapDC dc(bitmap);
    for (int y = 0; y < size.cy; y++)
        for (int x = 0; x < size.cx; x++)
            if (dc.GetPixel(x, y) == from)
                dc.SetPixel(x, y, to);
}

COLORREF GetBackColor(const CZynImageStrip& strip)
{
    return strip.m_clrTransparent != NoColor ? strip.m_clrTransparent : SystemInfo().m_clrBtnFace;
}

}

HBITMAP CZynButtonAppearanceDlg::CreateImageForEditing(int imageIndex) const
{
    const CSize size = m_pUserImages->m_sizeImage;
    // An empty strip has no pictures whose format must be matched, so its first one gets an alpha
    // channel.
    const bool hasAlpha = m_pUserImages->m_nBitsPerPixel >= 32 || m_pUserImages->GetCount() == 0;
    HBITMAP bitmap = hasAlpha ? CZynGdiPainter::CreateDIB32(size) : CZynGdiPainter::CreateDIB24(size);
    if (!bitmap)
        return nullptr;
    CZynBitmapDC dc(bitmap);
    // Without alpha, the editor's transparent colour marks what is empty, so a new picture starts
    // out filled with it.
    if (!hasAlpha)
        dc.FillSolidRect(CRect(CPoint(0, 0), size), CZynImagePaintArea::Transparent);
    CBitmap image;
    // The extracted bitmap is a temporary owned by this CBitmap. If there is none, the prepared
    // empty bitmap is returned as it is.
    image.Attach(m_pUserImages->ExtractBitmap(imageIndex));
    if (!image.GetSafeHandle())
        return bitmap;
    // Done on the extracted copy before it is drawn, so the strip itself keeps its colours.
    if (!hasAlpha)
        ReplaceColor(image, size, GetBackColor(*m_pUserImages), CZynImagePaintArea::Transparent);
    CZynBitmapDC from(image);
    dc.BitBlt(0, 0, size.cx, size.cy, &from, 0, 0, SRCCOPY);
    return bitmap;
}

// Returns FALSE if there is no bitmap or the user cancels; callers then leave the strip alone. An
// open customize sheet gets the picture to edit, otherwise the image editor is opened here.
BOOL CZynButtonAppearanceDlg::EditImage(CBitmap& bitmap)
{
    BITMAP record{};
    if (!bitmap.GetSafeHandle() || !bitmap.GetBitmap(&record))
        return FALSE;
    // Read before editing, since it decides afterwards whether the transparent colour has to be
    // changed back.
    const int depth = record.bmBitsPixel;
    CZynToolbarCustomize* sheet = CZynToolbarCustomize::GetOpenSheet();
    if (!(sheet ? sheet->EditButtonImage(this, &bitmap, depth)
                : CZynImageEditDlg(&bitmap, this, depth).DoModal() == IDOK))
        return FALSE;
    if (depth < 32)
        ReplaceColor(bitmap, m_pUserImages->m_sizeImage, CZynImagePaintArea::Transparent, GetBackColor(*m_pUserImages));
    return TRUE;
}

void CZynButtonAppearanceDlg::OnNewImage()
{
    if (!CanChangeImages())
        return;
    if (m_pUserImages->IsAllSVG()) {
        ImportSVGImage(TRUE);
        return;
    }
    CBitmap bitmap;
    // If no bitmap could be made, the handle is null and EditImage returns FALSE, so this needs no
    // check of its own.
    bitmap.Attach(CreateImageForEditing(-1));
    if (!EditImage(bitmap))
        return;
    const int image = m_pUserImages->AddImage(bitmap);
    if (image < 0) {
        AfxMessageBox(LoadTranslatedText(IDS_CANNOT_CREATE_IMAGE));
        return;
    }
    // The order counts: the list may draw from the scaled strip, and SelectImage can find the new
    // picture only after its button has been made. The selection then sets m_nSelectedImage.
    RefreshScaledImages();
    RebuildImageList();
    m_wndImages.SelectImage(image);
}

void CZynButtonAppearanceDlg::OnEditImage()
{
    if (!CanChangeImages() || m_nSelectedImage < 0)
        return;
    if (m_pUserImages->IsAllSVG()) {
        ImportSVGImage(FALSE);
        return;
    }
    CBitmap bitmap;
    bitmap.Attach(CreateImageForEditing(m_nSelectedImage));
    if (!EditImage(bitmap))
        return;
    if (!m_pUserImages->UpdateImage(m_nSelectedImage, bitmap)) {
        AfxMessageBox(LoadTranslatedText(IDS_INTERNAL_ERROR));
        return;
    }
    // The picture keeps its index, so the list's buttons and the selection stay valid and
    // repainting is enough.
    RefreshScaledImages();
    m_wndImages.Invalidate();
}

// --- SVG pictures, which other programs draw

namespace
{

// What the main window gets with ZYLM_ONUPDATESVGICON, and may fill in.
struct SVGRequest {
    // Points to a local of ImportSVGImage and is valid only while the message is being handled.
    // Empty for a new picture.
    const CString* currentText;
    // If both text and path are filled in, the path is used.
    CString text;
    CString path;
};

}

BOOL CZynButtonAppearanceDlg::AskForSVGFile(CString& path)
{
    constexpr LPCTSTR filter = u"SVG Files (*.svg)|*.svg|All Files (*.*)|*.*||";
    constexpr DWORD flags = OFN_HIDEREADONLY | OFN_FILEMUSTEXIST;
    // Generic because the two dialog classes differ. The path is written only after OK, and an
    // empty one counts as cancelled.
    auto ask = [&path](auto&& dialog) {
        if (dialog.DoModal() != IDOK)
            return FALSE;
        path = dialog.GetPathName();
        return BOOL(!path.IsEmpty());
    };
    const auto* app = DYNAMIC_DOWNCAST(CZynWinApp, AfxGetApp());
    return app && app->m_bLibraryFileDialog ? ask(CZynFileDialogEx(TRUE, u"svg", nullptr, flags, filter, this))
                                            : ask(CFileDialog(TRUE, u"svg", nullptr, flags, filter, this));
}

// Gets an SVG picture from the main window or a file and adds it, or replaces the selected one.
// FALSE means that the user's strip was not given a picture.
BOOL CZynButtonAppearanceDlg::ImportSVGImage(BOOL isNew)
{
    CString current;
    if (const CZynSVGImage* picture = isNew ? nullptr : m_pUserImages->GetSVG(m_nSelectedImage))
        current = picture->GetDocument().GetSourceText();
    SVGRequest request{&current, {}, {}};
    CWnd* main = AfxGetMainWnd();
    const BOOL isDecided = AfxGetSafeHwnd(main) && main->SendMessage(ZYLM_ONUPDATESVGICON, 0, LPARAM(&request));
    // A nonzero answer means that the main window has dealt with the request; leaving text and
    // path empty then cancels. Zero lets the user pick a file.
    if (isDecided ? request.path.IsEmpty() && request.text.IsEmpty() : !AskForSVGFile(request.path))
        return FALSE;

    // The parser must keep the source text, or the picture could not be handed on for editing
    // later. The scope puts the old setting back on every return below.
    const CZynValueScope keepSource(CZynSVG::m_bKeepSourceText, TRUE);
    CZynSVGImageList list;
    CString message;
    BOOL isRead;
    if (!request.path.IsEmpty()) {
        // A missing file gets its own message instead of a parse error at a meaningless line and
        // column.
        if (::GetFileAttributesW(request.path) == INVALID_FILE_ATTRIBUTES) {
            MessageBox(FormatTranslatedText(IDS_FILE_NOT_FOUND, LPCTSTR(request.path)), nullptr, MB_ICONERROR);
            return FALSE;
        }
        isRead = list.LoadFromFile(request.path);
        message.Format(u"Cannot read SVG file %s", LPCTSTR(request.path));
    } else {
        const std::string text = platform::ToUtf8(request.text.GetString());
        isRead = list.LoadFromBuffer(text.data(), UINT(text.size()));
        message = u"Cannot read SVG data.";
    }
    // Reading can succeed without yielding a picture, and the code below uses the first entry
    // unchecked.
    if (!isRead || list.IsEmpty() || !list[0]) {
        const CZynXmlParseError& error = list.GetParseError();
        CString place;
        place.Format(u"\n\nLine: %d Column: %d\n", error.GetLine(), error.GetLinePos());
        message += place + error.GetReason();
        if (m_Support.IsThemedLook())
            ShowMessageBox(m_hWnd, message, nullptr, MB_ICONERROR);
        else
            MessageBox(message, nullptr, MB_ICONERROR);
        return FALSE;
    }

    if (!isNew) {
        // The strip gets a copy, since the list and its pictures are gone when this method ends.
        // Further pictures in the source are ignored here, while a new import adds the whole list.
        m_pUserImages->SetSVG(m_nSelectedImage, new CZynSVGImage(*list[0]));
        m_pUserImages->m_bModified = TRUE;
        RefreshScaledImages();
    } else {
        // The count before adding is the index of the first new picture: with 5 pictures there,
        // the import starts at 5 and that one is selected.
        const int first = m_pUserImages->GetCount();
        if (m_pUserImages->AddSVGList(list) < 0)
            return FALSE;
        RefreshScaledImages();
        RebuildImageList();
        m_wndImages.SelectImage(first);
    }
    m_wndImages.Invalidate();
    return TRUE;
}

// --- The default image

void CZynButtonAppearanceDlg::CalcDefaultImageRect()
{
    CRect place;
    DialogItem(*this, IDC_DEFAULT_IMAGE).GetWindowRect(place);
    ScreenToClient(place);
    const CSize size(CZynCommonTools::ScalePointByDpi(16, 16, this));
    const CSize image = CZynToolBar::GetImages().m_images.GetImageSize(TRUE, this);
    // The box is at most 16 x 16 scaled for the screen and at least 1 x 1. At 150% the limit is 24
    // x 24, so a 32 x 20 image gets 24 x 20, with its top 10 above the middle of the hidden
    // control.
    const CSize box(std::min(size.cx, std::max<LONG>(image.cx, 1)), std::min(size.cy, std::max<LONG>(image.cy, 1)));
    m_rectDefaultImage = CRect(CPoint(place.left, place.CenterPoint().y - box.cy / 2), box);
}

LRESULT CZynButtonAppearanceDlg::OnDpiChanged(WPARAM, LPARAM)
{
    const LRESULT result = Default();
    // The limit of the box and the place of the control both depend on the resolution, so the
    // rectangle kept from before no longer fits.
    CalcDefaultImageRect();
    Invalidate();
    return result;
}

void CZynButtonAppearanceDlg::OnPaint()
{
    CPaintDC dc(this);
    if (m_pUserTool) {
        m_pUserTool->DrawToolIcon(&dc, m_rectDefaultImage);
    } else if (m_pButton->m_bLocked) {
        // A locked button draws its own image, so it is made to show the image without text for
        // this one call. Both flags return to their values when the branch ends.
        const CZynValueScope text(m_pButton->m_bText, FALSE), image(m_pButton->m_bImage, TRUE);
        m_pButton->OnDraw(&dc, m_rectDefaultImage, nullptr);
    } else if (const int image = GetDefaultImage(); image >= 0 && m_bShowImage) {
        CZynToolBar::GetImages().m_images.DrawEx(&dc, m_rectDefaultImage, image, CZynImageStrip::AlignStretch,
                                                 CZynImageStrip::AlignStretch);
    }
}

// --- The result

void CZynButtonAppearanceDlg::OnOK()
{
    UpdateData(TRUE);
    // The index counts in the user's strip or among the default images, depending on
    // m_bUseUserImage; a user tool without a user image gets 0. It may stay below 0 if no image is
    // shown.
    const int image = m_bUseUserImage ? m_nSelectedImage : m_pUserTool ? 0 : GetDefaultImage();
    // Both checks come before the first change to the button, so a refused OK leaves it untouched
    // and the dialog open.
    if (m_bShowImage && image < 0) {
        AfxMessageBox(LoadTranslatedText(IDS_IMAGE_REQUIRED));
        m_wndImages.SetFocus();
        return;
    }
    if (m_bShowText && m_strText.IsEmpty()) {
        AfxMessageBox(LoadTranslatedText(IDS_TEXT_REQUIRED));
        DialogItem(*this, IDC_BUTTON_TEXT).SetFocus();
        return;
    }
    // For text below the image, m_bShowText was TRUE from the start whatever m_bText says, so the
    // button's flag is left alone.
    if (!m_pButton->m_bTextBelow)
        m_pButton->m_bText = m_bShowText;
    // On a menu the choice is stored by command, and -1 says that no user image is used. The
    // button's own m_bImage stays as it was.
    if (m_bMenuMode)
        GetCommandManager()->EnableMenuItemImage(m_pButton->m_nID, m_bShowImage, m_bUseUserImage ? image : -1);
    else
        m_pButton->m_bImage = m_bShowImage;
    m_pButton->m_bUserButton = m_bUseUserImage;
    m_pButton->SetImage(image);
    if (m_strText != m_strInitialText) {
        // A lone ampersand before a space has to be doubled to be shown. Doubled ones are reduced
        // first: "Cut && Paste" becomes "Cut & Paste" and then "Cut && Paste" again, where
        // doubling directly would give three.
        m_strText.Replace(u"&& ", u"& ");
        m_strText.Replace(u"& ", u"&& ");
        m_pButton->m_strText = m_strText + m_strSuffix;
    }
    CZynDialog::OnOK();
}
