// Text, HTML and files can be dragged from here to other programs, and theirs to the lower half.
#include "gallery/Gallery.h"
#include "platform/com/DataFormats.h"

namespace
{

// Format and data are functions because the number of a registered format is known only at run
// time and each drag needs fresh memory, which the data source takes over.
struct Source {
    const char16_t* label;
    CLIPFORMAT (*format)();
    HGLOBAL (*data)();
};

// Counts one character more than the view holds, to take the closing zero along: two letters give
// 3 * 2 = 6 bytes. The view must therefore end where a zero follows, as a literal does.
HGLOBAL Text(std::u16string_view text)
{
    return platform::MemoryOf(text.data(), (text.size() + 1) * sizeof(char16_t));
}

HGLOBAL Html()
{
    constexpr std::string_view html = "<b>A bold word</b> and a <i>leaning</i> one";
    return platform::MemoryOf(html.data(), html.size());
}

// Registering the same name again gives the same number, so this may be called for every drag,
// drop and comparison.
CLIPFORMAT HtmlFormat()
{
    return CLIPFORMAT(RegisterClipboardFormatW(u"HTML Format"));
}

const Source sources[] = {
    {u"Text", [] { return CLIPFORMAT(CF_UNICODETEXT); }, [] { return Text(u"Gr\u00fc\u00dfe\r\nfrom the gallery"); }},
    {u"HTML", &HtmlFormat, &Html},
    {u"File", [] { return CLIPFORMAT(CF_HDROP); }, [] { return platform::MakeFileList({u"/etc/hostname"}); }},
};

// Window and drop target in one object, so a drop can change the text and repaint directly.
class Page : public CWnd, public COleDropTarget
{
public:
    Page(HWND parent)
    {
        RECT client;
        ::GetClientRect(parent, &client);
        Create(nullptr, u"", WS_CHILD | WS_VISIBLE, client, FromHandle(parent), 1);
        // Needs the window handle and so comes after Create.
        Register(this);
    }
    ~Page() override { DestroyWindow(); }

    DROPEFFECT OnDragEnter(CWnd* window, COleDataObject* data, DWORD keys, CPoint point) override
    {
        return OnDragOver(window, data, keys, point);
    }
    DROPEFFECT OnDragOver(CWnd*, COleDataObject*, DWORD keys, CPoint point) override
    {
        if (point.y < Middle)
            return DROPEFFECT_NONE;
        // Without Shift it is a copy, Ctrl or not. Shift alone moves, and Shift with Ctrl links.
        return !(keys & MK_SHIFT) ? DROPEFFECT_COPY : keys & MK_CONTROL ? DROPEFFECT_LINK : DROPEFFECT_MOVE;
    }
    BOOL OnDrop(CWnd*, COleDataObject* data, DROPEFFECT effect, CPoint) override
    {
        m_text = effect == DROPEFFECT_MOVE   ? u"Moved here:\n"
                 : effect == DROPEFFECT_LINK ? u"Linked here:\n"
                                             : u"Copied here:\n";
        // One drop can hold several formats, and each one known here adds a line: text from a
        // browser may show up both as Text and as HTML.
        for (const Source& source : sources)
            if (HGLOBAL memory = data->GetGlobalData(source.format())) {
                m_text += CString(source.label) + u": " + Describe(source.format(), memory) + u"\n";
                // GetGlobalData hands the memory over to the caller.
                GlobalFree(memory);
            }
        Invalidate();
        return TRUE;
    }

protected:
    afx_msg void OnPaint()
    {
        CPaintDC dc(this);
        CRect client;
        GetClientRect(client);
        dc.FillSolidRect(client, RGB(255, 255, 255));
        dc.SelectStockObject(DEFAULT_GUI_FONT);
        dc.SetBkMode(TRANSPARENT);
        for (int index = 0; index < int(std::size(sources)); ++index) {
            dc.FillSolidRect(RectOf(index), RGB(0xCC, 0xE4, 0xF7));
            dc.DrawText(sources[index].label, RectOf(index), DT_CENTER | DT_VCENTER | DT_SINGLELINE);
        }
        client.top = Middle;
        client.DeflateRect(20, 10);
        dc.DrawEdge(client, EDGE_SUNKEN, BF_RECT);
        client.DeflateRect(8, 8);
        dc.DrawText(m_text, client, DT_WORDBREAK | DT_NOPREFIX);
    }
    afx_msg void OnLButtonDown(UINT, CPoint point)
    {
        for (int index = 0; index < int(std::size(sources)); ++index)
            if (RectOf(index).PtInRect(point)) {
                // DoDragDrop returns when the drag is over, so a local source lives long enough. A
                // move isn't offered, and nothing here removes data after a drop.
                COleDataSource source;
                source.CacheGlobalData(sources[index].format(), sources[index].data());
                source.DoDragDrop(DROPEFFECT_COPY | DROPEFFECT_LINK);
            }
    }
    DECLARE_MESSAGE_MAP()

private:
    // Parts the page: the boxes end at 70, above it, and drops are taken from this line down.
    static constexpr int Middle = 90;

    // Painting and hit testing both use this, so a box can be dragged exactly where it is drawn.
    // Box 1 spans 170 to 300 across and 20 to 70 down.
    static CRect RectOf(int index) { return CRect(CPoint(20 + 150 * index, 20), CSize(130, 50)); }
    // Unicode text is read as a string and a file list name by name. Other formats are taken as
    // narrow characters, with the length from the size of the memory, since they needn't end in a
    // zero.
    static CString Describe(CLIPFORMAT format, HGLOBAL memory)
    {
        if (format == CF_UNICODETEXT)
            return CString(platform::TextOf(memory).c_str());
        if (format != CF_HDROP)
            return CString(static_cast<const char*>(GlobalLock(memory)), int(GlobalSize(memory)));
        CString names;
        // The index 0xFFFFFFFF asks for the number of files and not for a name.
        for (UINT index = 0; index < DragQueryFileW(memory, 0xFFFFFFFF, nullptr, 0); ++index) {
            WCHAR name[MAX_PATH] = u"";
            DragQueryFileW(memory, index, name, MAX_PATH);
            names += CString(index ? u", " : u"") + name;
        }
        return names;
    }

    CString m_text = u"Drop text, HTML or files here";
};

BEGIN_MESSAGE_MAP(Page, CWnd)
ON_WM_PAINT()
ON_WM_LBUTTONDOWN()
END_MESSAGE_MAP()

gallery::Page page(
    u"Dragging", [](HWND window) { new Page(window); }, 500, 340);

}
