// Web pages that want files of the user's let him choose them as the program does.
#include "platform/com/WebViewWindow.h"
#include "platform/mfc/FileDialog.h"

namespace
{

std::vector<std::u16string> AskForWebFiles(HWND window, bool)
{
    CFileDialog dialog(TRUE, nullptr, nullptr, OFN_FILEMUSTEXIST | OFN_HIDEREADONLY, u"All Files (*.*)|*.*||",
                       CWnd::FromHandle(window));
    if (dialog.DoModal() != IDOK)
        return {};
    return {LPCTSTR(dialog.GetPathName())};
}

const bool isKnown = (platform::SetWebFileQuestion(&AskForWebFiles), true);

}
