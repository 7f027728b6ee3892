/*
 * Opens a file dialog or a folder picker over the page, 50 ms after the page asks for it. Open
 * takes the theme, the dialog's class and its first argument as template parameters, so each
 * instance is a plain function that needs just the window.
 */
#include "app/ZynShellServices.h"
#include "dialogs/ZynFileDialogEx.h"
#include "gallery/Gallery.h"
#include "theme/ZynVisualManager.h"
#include "theme/ZynVisualManagerXP.h"

// The file dialog over its page, and the choice of a folder.
namespace
{

template <class Dialog>
class Shown : public Dialog
{
public:
    template <class... Arguments>
    explicit Shown(CWnd* parent, Arguments... arguments) : Dialog(arguments...)
    {
        // The folder has to be in place before Create builds the dialog.
        this->m_ofn.lpstrInitialDir = u"/usr/share";
        this->Create(IDD_FILE_DIALOG, parent);
        gallery::ShowOver(*parent, *this);
    }

protected:
    // The dialogs are made with new and no pointer is kept, so each deletes itself once its window
    // is gone.
    void PostNcDestroy() override { delete this; }

private:
    CZynShellServices m_services;
};

template <bool isXP, class Dialog, auto... arguments>
void Open(HWND window)
{
    // The window gets its place first.
    ::SetTimer(window, 1, 50, [](HWND window, UINT, UINT_PTR timer, DWORD) {
        ::KillTimer(window, timer);
        gallery::WearTheme(isXP ? RUNTIME_CLASS(CZynVisualManagerXP) : RUNTIME_CLASS(CZynVisualManager));
        // With an extra argument the constructor for files is called, with a name and filters;
        // without one, that of the folder picker, which takes only a path.
        if constexpr (sizeof...(arguments) > 0)
            new Shown<Dialog>(CWnd::FromHandle(window), arguments..., nullptr, u"plan.txt", DWORD(0),
                              u"Texts (*.txt)|*.txt|All files|*.*||");
        else
            new Shown<Dialog>(CWnd::FromHandle(window), u"/usr/share");
    });
}

gallery::Page classic(u"FileDialog", &Open<false, CZynFileDialogEx, TRUE>, 620, 530);
gallery::Page xp(u"FileDialogXP", &Open<true, CZynFileDialogEx, FALSE>, 620, 530);
gallery::Page folder(u"FolderPicker", &Open<true, CZynFolderPickerDialog>, 620, 530);

}
