#pragma once
// Dragging data from one window to another, also of another program. The data lie in global memory, a block for each
// clipboard format.

#include <map>

#include "platform/base/Memory.h"
#include "platform/com/Clipboard.h"
#include "platform/mfc/Wnd.h"

class CFile;
namespace platform::host
{
struct DragStep;
}

using DROPEFFECT = DWORD;
constexpr DROPEFFECT DROPEFFECT_NONE = 0;
constexpr DROPEFFECT DROPEFFECT_COPY = 1;
constexpr DROPEFFECT DROPEFFECT_MOVE = 2;
constexpr DROPEFFECT DROPEFFECT_LINK = 4;
constexpr DROPEFFECT DROPEFFECT_SCROLL = 0x80000000;
constexpr HRESULT DRAGDROP_S_DROP = 0x00040100;
constexpr HRESULT DRAGDROP_S_CANCEL = 0x00040101;
constexpr HRESULT DRAGDROP_S_USEDEFAULTCURSORS = 0x00040102;

// Decides how a drag goes on, and what the mouse looks like.
class COleDropSource
{
public:
    virtual ~COleDropSource() = default;

    // Waits until the mouse has left the start rectangle or was held for a while; FALSE: it was a mere click.
    virtual BOOL OnBeginDrag(CWnd* window);
    virtual HRESULT QueryContinueDrag(BOOL escapePressed, DWORD keyState);
    virtual HRESULT GiveFeedback(DROPEFFECT effect);

    CRect m_rectStartDrag = CRect(0, 0, 0, 0); // on the screen
    DWORD m_dwButtonDrop = 0;                  // the mouse button whose release drops
    DWORD m_dwButtonCancel = 0;
    BOOL m_bDragStarted = FALSE;
    BOOL m_bMayLeave = TRUE; // the program: what is dragged means something elsewhere
};

class COleDataSource
{
public:
    COleDataSource() = default;
    virtual ~COleDataSource();
    COleDataSource(const COleDataSource&) = delete;
    COleDataSource& operator=(const COleDataSource&) = delete;

    void Empty();
    void CacheGlobalData(CLIPFORMAT format, HGLOBAL data); // it owns the memory
    // Returns when the data were dropped or the drag was given up; windows work and paint meanwhile, and any of them
    // may be gone afterwards.
    DROPEFFECT DoDragDrop(DROPEFFECT allowed = DROPEFFECT_COPY | DROPEFFECT_MOVE | DROPEFFECT_LINK,
                          const RECT* startRect = nullptr, COleDropSource* dropSource = nullptr);
    void SetClipboard(); // hands the data over
    HGLOBAL Find(CLIPFORMAT format) const;
    const std::map<CLIPFORMAT, HGLOBAL>& GetAll() const { return m_data; }

private:
    std::map<CLIPFORMAT, HGLOBAL> m_data;
};

// What was dragged or copied, as its receiver sees it.
class COleDataObject
{
public:
    explicit COleDataObject(const COleDataSource* source = nullptr) : m_pSource(source) {}
    explicit COleDataObject(const platform::host::DragStep* step) : m_pForeign(step) {} // from another program
    BOOL AttachClipboard();

    BOOL IsDataAvailable(CLIPFORMAT format) const;
    HGLOBAL GetGlobalData(CLIPFORMAT format) const; // a copy, the caller's
    CFile* GetFileData(CLIPFORMAT format) const;    // the caller deletes it; null without such data

private:
    const COleDataSource* m_pSource = nullptr;
    const platform::host::DragStep* m_pForeign = nullptr;
    BOOL m_bClipboard = FALSE;
};

class COleDropTarget
{
public:
    virtual ~COleDropTarget();

    BOOL Register(CWnd* window); // FALSE: it has a target already
    virtual void Revoke();

    virtual DROPEFFECT OnDragEnter(CWnd*, COleDataObject*, DWORD keyState, CPoint point) { return DROPEFFECT_NONE; }
    virtual DROPEFFECT OnDragOver(CWnd*, COleDataObject*, DWORD keyState, CPoint point) { return DROPEFFECT_NONE; }
    virtual void OnDragLeave(CWnd*) {}
    virtual BOOL OnDrop(CWnd*, COleDataObject*, DROPEFFECT effect, CPoint point) { return FALSE; }
    // Asked first; -1 leaves it to OnDrop.
    virtual DROPEFFECT OnDropEx(CWnd*, COleDataObject*, DROPEFFECT effect, DROPEFFECT allowed, CPoint point)
    {
        return DROPEFFECT(-1);
    }
    // Asked before all others, on entering too and while the mouse rests. With DROPEFFECT_SCROLL in the answer nobody
    // else is asked.
    virtual DROPEFFECT OnDragScroll(CWnd*, DWORD keyState, CPoint point) { return DROPEFFECT_NONE; }

    static int nScrollInset;    // how near the edge a window scrolls, in pixels
    static int nScrollDelay;    // before it begins, in milliseconds
    static int nScrollInterval; // between two steps

    HWND m_hWnd = nullptr;
};
