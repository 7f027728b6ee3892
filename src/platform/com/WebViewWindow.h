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
    void SetStatusBar(bool hasStatusBar); // it tells where the link under the mouse leads
    void Moved();                         // on the screen, with its parent
    HWND Handle() const { return m_window; }
    const RECT& Bounds() const { return m_bounds; }
    bool IsVisible() const { return m_isVisible; }
    double Zoom() const { return m_zoom; }
    bool HasStatusBar() const { return m_hasStatusBar; }

    std::function<void()> onZoom;   // the user zoomed
    bool hasDeveloperTools = false; // on F12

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
    RECT StatusPlace() const;
    void SetStatus(std::u16string text);
    void PaintStatus(HDC dc);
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
    void Ask(const host::WebNews& news);
    void AskNow(const host::WebNews& news);
    void AskForFiles(bool several);
    void SaveFile(const host::WebNews& news);

    HWND m_window = nullptr;
    host::WebPage* m_page = nullptr;
    RECT m_bounds{};
    double m_zoom = 1;
    bool m_isVisible = true;
    bool m_hasContent = false; // until then the parent's ground is seen, not an empty page
    bool m_isPaused = false;   // nobody sees it, and nothing is drawn
    bool m_isTracking = false;
    bool m_isRefused = false; // what the page offers, until the user does something in it
    bool m_canGoBack = false, m_canGoForward = false;
    char16_t m_firstHalf = 0; // of a character that takes two
    HCURSOR m_cursor = nullptr;
    HCURSOR m_ownCursor = nullptr; // drawn by the page
    RECT m_caret{};
    bool m_hasStatusBar = false;
    std::u16string m_status;
    std::vector<Popup> m_popups;
};

// How the program asks its user: for files that a page wants to have, or the place for one that it offers; and for a
// command of a menu.
struct WebFileWish {
    bool isOffered = false;
    bool several = false;
    std::u16string name;
};
struct WebQuestions {
    std::vector<std::u16string> (*chooseFiles)(HWND window, const WebFileWish& wish);
    UINT (*chooseCommand)(HWND window, HMENU menu, POINT place);
};
void SetWebQuestions(const WebQuestions& questions);

}
