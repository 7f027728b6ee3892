// Dialog templates as data: a head, three texts, the font, then the items, each on a multiple of four bytes.
#include <cstring>

#include "platform/mfc/Dialogs.h"
#include "platform/mfc/State.h"
#include "platform/system/Modules.h"

namespace
{

// Reads a template from front to back.
class TemplateReader
{
public:
    // Word() reads through m_start, so m_start must stay declared before isExtended: members are
    // initialised in the order of their declaration. The constructor walks past the head and the
    // three texts and leaves m_next at fontOffset, where the font stands if there is one.
    explicit TemplateReader(const DLGTEMPLATE* start)
        : m_start(reinterpret_cast<const BYTE*>(start)), m_next(m_start), isExtended(Word(2) == 0xFFFF && Word(0) == 1)
    {
        // Both layouts hold the same fields at different offsets; the fixed head takes 26 bytes in
        // extended templates and 18 in the others.
        style = isExtended ? Long(12) : Long(0);
        items = Word(isExtended ? 16 : 8);
        m_next += isExtended ? 26 : 18;
        SkipNameOrNumber(); // menu
        SkipNameOrNumber(); // class
        SkipText();         // title
        fontOffset = Offset();
    }

    bool HasFont() const { return style & DS_SETFONT; }
    // Meaningful only if HasFont() is true; otherwise items or nothing at all stand at this
    // offset. The same goes for FaceName().
    WORD PointSize() const { return Word(fontOffset); }
    LPCWSTR FaceName() const { return reinterpret_cast<LPCWSTR>(m_start + fontOffset + FontHead()); }
    // Size, and in extended templates weight, italic and character set.
    size_t FontHead() const { return isExtended ? 6 : 2; }

    void SkipFont()
    {
        if (!HasFont())
            return;
        m_next += FontHead();
        SkipText();
    }

    // Needs m_next behind the font or the item before. Padding is skipped at the start of an item
    // and not at its end, so the last item leaves the offset right behind its data.
    void SkipItem()
    {
        Align();
        m_next += isExtended ? 24 : 18;
        SkipNameOrNumber(); // class
        SkipNameOrNumber(); // text
        WORD extra = Word(Offset());
        // The word gives the number of bytes that follow it: 0 moves on by 2, 6 by 8.
        m_next += 2 + extra;
    }

    // Rounds up to a multiple of four, counted from the start of the template: 45 becomes 48, and
    // 48 stays.
    void Align() { m_next = m_start + ((Offset() + 3) & ~size_t(3)); }
    size_t Offset() const { return size_t(m_next - m_start); }

private:
    WORD Word(size_t offset) const
    {
        WORD value;
        // Copied byte by byte, so the field may stand at any address.
        std::memcpy(&value, m_start + offset, sizeof value);
        return value;
    }
    DWORD Long(size_t offset) const
    {
        DWORD value;
        std::memcpy(&value, m_start + offset, sizeof value);
        return value;
    }
    void SkipText()
    {
        while (Word(Offset()))
            m_next += 2;
        m_next += 2;
    }
    void SkipNameOrNumber()
    {
        // 0xFFFF announces a number in the next word, four bytes together. Anything else is text
        // up to its 0; an empty one is just that 0.
        if (Word(Offset()) == 0xFFFF)
            m_next += 4;
        else
            SkipText();
    }

    const BYTE* m_start;
    const BYTE* m_next;

public:
    bool isExtended;
    DWORD style;
    WORD items;
    size_t fontOffset;
};

}

BOOL CDialogTemplate::Load(LPCTSTR dialogTemplateID)
{
    HINSTANCE module = AfxFindResourceHandle(dialogTemplateID, RT_DIALOG);
    HRSRC resource = FindResourceW(module, dialogTemplateID, RT_DIALOG);
    if (!resource)
        return FALSE;
    SetTemplate(static_cast<const DLGTEMPLATE*>(LockResource(LoadResource(module, resource))));
    return TRUE;
}

// A template doesn't state its size, so it is found by walking over all items.
UINT CDialogTemplate::GetTemplateSize(const DLGTEMPLATE* docTemplate)
{
    TemplateReader reader(docTemplate);
    reader.SkipFont();
    for (int i = 0; i < reader.items; ++i)
        reader.SkipItem();
    return UINT(reader.Offset());
}

void CDialogTemplate::SetTemplate(const DLGTEMPLATE* docTemplate)
{
    m_bytes.clear();
    if (!docTemplate)
        return;
    auto* first = reinterpret_cast<const BYTE*>(docTemplate);
    // The template is copied, so the caller's memory isn't needed afterwards.
    m_bytes.assign(first, first + GetTemplateSize(docTemplate));
}

const DLGTEMPLATE* CDialogTemplate::GetTemplate() const
{
    return m_bytes.empty() ? nullptr : reinterpret_cast<const DLGTEMPLATE*>(m_bytes.data());
}

BOOL CDialogTemplate::HasFont() const
{
    return GetTemplate() && TemplateReader(GetTemplate()).HasFont();
}

BOOL CDialogTemplate::GetFont(const DLGTEMPLATE* docTemplate, CString& faceName, WORD& fontSize)
{
    TemplateReader reader(docTemplate);
    if (!reader.HasFont())
        return FALSE;
    fontSize = reader.PointSize();
    faceName = reader.FaceName();
    return TRUE;
}

BOOL CDialogTemplate::GetFont(CString& faceName, WORD& fontSize) const
{
    return GetTemplate() && GetFont(GetTemplate(), faceName, fontSize);
}

// Builds a new template from the part before the font, the new font and the items, and swaps it in
// at the end. Until then m_bytes must not change, as the reader points into it.
BOOL CDialogTemplate::SetFont(LPCTSTR faceName, WORD fontSize)
{
    if (!GetTemplate())
        return FALSE;
    TemplateReader reader(GetTemplate());
    reader.SkipFont();
    reader.Align();
    // Without items the rounding can pass the end: 46 bytes give 48, which is cut back to 46, and
    // nothing is copied behind the font.
    size_t itemsOffset = std::min(reader.Offset(), m_bytes.size());

    std::vector<BYTE> bytes(m_bytes.begin(), m_bytes.begin() + ptrdiff_t(reader.fontOffset));
    auto put = [&bytes](const void* data, size_t size) {
        auto* first = static_cast<const BYTE*>(data);
        bytes.insert(bytes.end(), first, first + size);
    };
    put(&fontSize, sizeof fontSize);
    if (reader.isExtended) {
        // Weight, italic and character set, the weight with its low byte first: 400 is 0x90, 0x01.
        // A font that was there before keeps its own values, and just its size and name change.
        const BYTE regular[4] = {FW_NORMAL & 0xFF, FW_NORMAL >> 8, FALSE, DEFAULT_CHARSET};
        put(reader.HasFont() ? m_bytes.data() + reader.fontOffset + 2 : regular, sizeof regular);
    }
    put(faceName, (size_t(lstrlenW(faceName)) + 1) * sizeof(WCHAR));
    // The new name may be longer or shorter, so the items are aligned anew.
    bytes.resize((bytes.size() + 3) & ~size_t(3));
    bytes.insert(bytes.end(), m_bytes.begin() + ptrdiff_t(itemsOffset), m_bytes.end());

    // Without this bit a template that had no font would have its new font read as the first item.
    DWORD style = reader.style | DS_SETFONT;
    std::memcpy(bytes.data() + (reader.isExtended ? 12 : 0), &style, sizeof style);
    m_bytes = std::move(bytes);
    return TRUE;
}

void CDialogTemplate::GetSizeInDialogUnits(SIZE* unitsSize) const
{
    SHORT size[2] = {};
    // Width and height follow the two words of the place. Without a template both are 0.
    if (GetTemplate())
        std::memcpy(size, m_bytes.data() + (TemplateReader(GetTemplate()).isExtended ? 22 : 14), sizeof size);
    *unitsSize = {size[0], size[1]};
}

const DLGTEMPLATE* COccManager::PreCreateDialog(AFX_OCCDIALOGINFO* occDialogInfo, const DLGTEMPLATE* origTemplate)
{
    return origTemplate;
}

void AfxEnableControlContainer(COccManager* occManager)
{
    AfxGetModuleState()->m_pOccManager = occManager;
}
