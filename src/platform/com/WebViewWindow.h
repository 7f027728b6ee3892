#pragma once
// The window in which a web page is seen. It shows the browser's pictures and gives it what the user does there.

#include <functional>
#include <map>
#include <memory>

#include "platform/host/WebEngine.h"
#include "platform/user/Windows.h"

namespace platform
{

class WebViewWindow
{
public:
    explicit WebViewWindow(HWND parent);
    ~WebViewWindow();
    WebViewWindow(const WebViewWindow&) = delete;

    void SetPage(host::WebPage* page); // null: there is none any more
    void OnNews(const host::WebNews& news);

    void SetBounds(const RECT& bounds); // in the parent
    void SetVisible(bool visible);
    void SetZoom(double zoom);
    void Moved(); // on the screen, with its parent
    HWND Handle() const { return m_window; }
    const RECT& Bounds() const { return m_bounds; }
    bool IsVisible() const { return m_isVisible; }
    double Zoom() const { return m_zoom; }

    std::function<void()> onZoom; // the user zoomed

private:
    struct Popup {
        int id;
        HWND window;
    };

    static LRESULT CALLBACK Procedure(HWND window, UINT message, WPARAM wParam, LPARAM lParam);
    LRESULT OnMessage(HWND window, UINT message, WPARAM wParam, LPARAM lParam);
    int PopupOf(HWND window) const;
    void UpdateSize();
    void Show();
    void Paint(HWND window);
    void OnMouse(HWND window, UINT message, WPARAM wParam, LPARAM lParam);
    void OnWheel(HWND window, UINT message, WPARAM wParam, LPARAM lParam);
    void OnKey(UINT message, WPARAM key, LPARAM lParam);
    void OnCharacter(char16_t unit);
    bool OnShortcut(WPARAM key);
    void ZoomBy(int steps);
    void SendKey(int virtualKey, int held);
    void OpenPopup(const host::WebNews& news);
    void ClosePopup(int id);
    void SetPageCursor(int standardCursor);
    void ShowCaretAt(const RECT& rect);
    void ShowMenu(const host::WebNews& news);
    void AskForFiles(bool multiple);

    HWND m_window = nullptr;
    host::WebPage* m_page = nullptr;
    RECT m_bounds{};
    double m_zoom = 1;
    bool m_isVisible = true;
    bool m_hasContent = false; // until then the parent's ground is seen, not an empty page
    bool m_isPaused = false;   // nobody sees it, and nothing is drawn
    bool m_isTracking = false;
    bool m_canGoBack = false, m_canGoForward = false;
    char16_t m_firstHalf = 0; // of a character that takes two
    HCURSOR m_cursor = nullptr;
    HCURSOR m_ownCursor = nullptr; // drawn by the page
    RECT m_caret{};
    std::vector<Popup> m_popups;
};

// Who asks the user for files that a page wants to have; several where the flag says so.
using WebFileQuestion = std::vector<std::u16string> (*)(HWND window, bool multiple);
void SetWebFileQuestion(WebFileQuestion question);

}
