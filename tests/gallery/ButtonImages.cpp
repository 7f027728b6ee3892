/*
 * Opens the dialogs for a button's appearance, for an image and for a colour as modeless windows
 * over their gallery page. Each page has its own instance of Open, which waits for a short timer,
 * puts on the theme and calls the page's function to create the dialog. The images and the bitmap
 * that the dialogs work on are static, so they outlast the call that opens them.
 */
#include "bars/toolbars/ZynToolBar.h"
#include "bars/toolbars/ZynToolbarButton.h"
#include "core/ZynSystemInfo.h"
#include "dialogs/ZynColorDialog.h"
#include "dialogs/customize/ZynButtonAppearanceDlg.h"
#include "dialogs/customize/ZynImageEditDlg.h"
#include "gallery/Gallery.h"
#include "resources/customize/Ids.h"
#include "resources/dialogs/Ids.h"
#include "theme/ZynVisualManager.h"
#include "theme/ZynVisualManagerXP.h"

// The dialogs in which users choose and draw images of buttons, over their page.
namespace
{

// Images to choose from: those of the editor's own tools.
CZynImageStrip& Images()
{
    // Made on the heap and never deleted, so no destructor runs for it when the program ends.
    static auto& images = *new CZynImageStrip;
    if (images.GetCount() == 0) {
        CZynImageStrip pictures;
        images.m_sizeImage = pictures.m_sizeImage = CSize(16, 16);
        pictures.Load(IDR_IMAGE_TOOL_IMAGES);
        // Nine pictures are repeated to make 60 images: number 9 is picture 0 again, and number 59
        // is picture 5.
        for (int i = 0; i < 60; i++) {
            CBitmap image;
            image.Attach(pictures.ExtractBitmap(i % 9));
            images.AddImage(image);
        }
        images.m_bUserImagesList = TRUE;
    }
    return images;
}

void Show(CDialog* dialog, UINT id, CWnd* parent)
{
    dialog->Create(id, parent);
    gallery::ShowOver(*parent, *dialog);
}

void ShowAppearance(CWnd* parent)
{
    static CZynToolbarButton button(1, 1, u"Pencil", TRUE);
    static std::unique_ptr<CZynButtonAppearanceDlg> dialog;
    // A modeless dialog must outlive this function, so a static pointer holds it. Opening the page
    // again destroys the former dialog, once the new one is constructed.
    dialog = std::make_unique<CZynButtonAppearanceDlg>(&button, &Images(), nullptr, parent);
    Show(dialog.get(), IDD_BUTTON_APPEARANCE, parent);
}

void ShowEditor(CWnd* parent)
{
    static CBitmap& bitmap = *new CBitmap;
    // Attach needs an object without a handle, so the bitmap of an earlier opening is freed first.
    bitmap.DeleteObject();
    bitmap.Attach(Images().ExtractBitmap(1));
    static std::unique_ptr<CZynImageEditDlg> dialog;
    dialog = std::make_unique<CZynImageEditDlg>(&bitmap, parent);
    Show(dialog.get(), IDD_IMAGE_EDITOR, parent);
}

template <int page>
void ShowColors(CWnd* parent)
{
    // Chosen while compiling, as the page is a template parameter: the custom page gets the
    // picture picker, the standard page the wheel.
    constexpr int type =
        page == CZynColorDialog::CustomPage ? CZynColorPickerCtrl::Picture : CZynColorPickerCtrl::Wheel;
    Show(new CZynColorDialog(RGB(0, 120, 212), parent, type, page), IDD_COLOR, parent);
}

// The theme and the function are template parameters because SetTimer takes a plain function
// pointer, and a lambda with captures can't become one.
template <bool isXP, auto show>
void Open(HWND window)
{
    // The window gets its place first.
    ::SetTimer(window, 1, 50, [](HWND window, UINT, UINT_PTR timer, DWORD) {
        ::KillTimer(window, timer);
        SystemInfo().m_bThemedDialogs = isXP || gallery::HasChosenTheme();
        gallery::WearTheme(isXP ? RUNTIME_CLASS(CZynVisualManagerXP) : RUNTIME_CLASS(CZynVisualManager));
        show(CWnd::FromHandle(window));
    });
}

gallery::Page appearance(u"ButtonAppearance", &Open<false, &ShowAppearance>, 500, 470);
gallery::Page appearanceXP(u"ButtonAppearanceXP", &Open<true, &ShowAppearance>, 500, 470);
gallery::Page editor(u"ImageEditor", &Open<false, &ShowEditor>, 500, 410);
gallery::Page editorXP(u"ImageEditorXP", &Open<true, &ShowEditor>, 500, 410);
gallery::Page colors(u"ColorDialog", &Open<false, &ShowColors<CZynColorDialog::StandardPage>>, 480, 460);
gallery::Page anyColor(u"ColorDialogCustom", &Open<false, &ShowColors<CZynColorDialog::CustomPage>>, 480, 460);

}
