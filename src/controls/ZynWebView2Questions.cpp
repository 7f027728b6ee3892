// What web pages need the user for is done as everywhere in the program: choosing files, and menus.
#include "app/ZynContextMenuManager.h"
#include "app/ZynShellServices.h"
#include "core/ZynCommonTools.h"
#include "dialogs/ZynFileDialogEx.h"
#include "platform/com/WebViewWindow.h"

namespace
{

std::vector<std::u16string> ChooseFiles(HWND window, const platform::WebFileWish& wish)
{
    // An offered file is one to be saved, so the user is asked before he overwrites another;
    // otherwise files are opened, and must exist.
    const DWORD flags = wish.isOffered ? OFN_HIDEREADONLY | OFN_OVERWRITEPROMPT : OFN_HIDEREADONLY | OFN_FILEMUSTEXIST;
    const LPCTSTR filter = u"All Files (*.*)|*.*||";
    const CString extension = CZynCommonTools::GetFileExtension(wish.name.c_str()).Mid(1); // for names without one
    CWnd* parent = CWnd::FromHandle(window);
    // This branch gives one file even if wish.several is set, as OFN_ALLOWMULTISELECT is added
    // only below.
    if (!GetShellServices()) { // the library's dialog can't do without
        CFileDialog plain(!wish.isOffered, extension, wish.name.c_str(), flags, filter, parent);
        return plain.DoModal() == IDOK ? std::vector{std::u16string(LPCTSTR(plain.GetPathName()))}
                                       : std::vector<std::u16string>();
    }
    CZynFileDialogEx dialog(!wish.isOffered, extension, wish.name.c_str(),
                            flags | (wish.several ? OFN_ALLOWMULTISELECT : 0), filter, parent);
    // An empty list tells the caller that the user cancelled.
    if (dialog.DoModal() != IDOK)
        return {};
    if (!wish.several)
        return {LPCTSTR(dialog.GetPathName())};
    std::vector<std::u16string> paths;
    for (const CString& path : dialog.GetPathNames())
        paths.emplace_back(LPCTSTR(path));
    return paths;
}

UINT ChooseCommand(HWND window, HMENU menu, POINT place)
{
    return TrackContextMenu(menu, place, CWnd::FromHandle(window));
}

// The initializer registers both functions while the program starts. The comma expression drops
// the call's result and gives the constant its value true, which nothing here reads.
const bool isAsked = (platform::SetWebQuestions({&ChooseFiles, &ChooseCommand}), true);

}
