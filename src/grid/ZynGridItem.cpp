/*
 * Keeps a cell's typed value and derives what is shown from it: FormatItem makes the text,
 * GetLabel keeps it until m_bLabelDirty is set, and TextToVar turns typed text back into a value.
 * The grid is reached through the row and is null while the cell stands in none, so the code here
 * asks before using it. Rare settings live in Extras, which MakeExtras creates on the first write
 * and GetExtras replaces with shared defaults until then. A merged cell hands questions about its
 * text and links to the main item of its block. Plain cells take their memory from a pool that all
 * grids share.
 */
#include "grid/ZynGridItem.h"

#include <cmath>
#include <cstddef>
#include <mutex>
#include <optional>
#include <vector>

#include "controls/ZynCalendarLocaleScope.h"
#include "controls/ZynHyperlinkText.h"
#include "core/ZynCommonTools.h"
#include "drawing/NoColor.h"
#include "grid/ZynGridCtrl.h"
#include "grid/ZynGridMergedRange.h"
#include "platform/com/WrittenNumber.h"

// VERSIONABLE_SCHEMA lets Serialize look at the stored schema number itself, where MFC would
// otherwise refuse a different one.
IMPLEMENT_SERIAL(CZynGridItem, CObject, VERSIONABLE_SCHEMA | 1)

CZynGridItem::CZynGridItem()
{
    // Virtual calls in a constructor don't reach derived classes. One that replaces Init or
    // InitFlags has to call its own from its own constructor.
    CZynGridItem::Init();
    CZynGridItem::InitFlags();
}

CZynGridItem::CZynGridItem(const COleVariant& value, DWORD data, LPCTSTR editMask, LPCTSTR editTemplate,
                           LPCTSTR validCharacters)
    : m_value(value), m_dwData(data), m_bLabelDirty(true)
{
    // Without any of the three no Extras are made, which keeps a plain cell small.
    if (editMask || editTemplate || validCharacters)
        SetEditMask(editMask, editTemplate, validCharacters);
    CZynGridItem::Init();
    CZynGridItem::InitFlags();
}

// Plain cells are many, and all of one size: they stand side by side in large pieces of memory, which go with the last
// of them.
namespace
{

// Hands out places of one fixed size. A place comes from the list of returned ones first, then
// from the unused end of the last piece, and only then from a new piece.
class CellMemory
{
public:
    void* Take()
    {
        const std::lock_guard lock(m_lock);
        ++m_taken;
        if (Cell* cell = m_free) {
            m_free = cell->next;
            return cell;
        }
        if (m_used == cellsInPiece) {
            // The places are left uninitialized, since operator new owes its caller raw memory
            // only. If none are given back, the 1001st cell brings the second piece.
            m_pieces.push_back(std::make_unique_for_overwrite<Cell[]>(cellsInPiece));
            m_used = 0;
        }
        return &m_pieces.back()[m_used++];
    }
    void Give(void* memory)
    {
        const std::lock_guard lock(m_lock);
        // The returned place itself holds the link to the next free one, so the list needs no
        // memory of its own. The cell must be destroyed by now, as its first bytes are
        // overwritten.
        m_free = new (memory) Cell{m_free};
        // Pieces are freed only together, when no cell is left in any of them. A single piece is
        // kept, so that making and deleting a few cells doesn't allocate each time.
        if (--m_taken || m_pieces.size() == 1)
            return;
        m_pieces.clear();
        m_free = nullptr;
        // Counts as full, so that the next Take makes a piece and doesn't reach into the empty
        // vector. The initial value does the same for the very first cell.
        m_used = cellsInPiece;
    }

private:
    // Either a link of the free list or a cell, never both at once; alignas makes the bytes fit
    // for a CZynGridItem.
    union Cell {
        Cell* next;
        alignas(CZynGridItem) std::byte item[sizeof(CZynGridItem)];
    };
    static constexpr size_t cellsInPiece = 1000;

    std::mutex m_lock;
    std::vector<std::unique_ptr<Cell[]>> m_pieces;
    Cell* m_free = nullptr;
    size_t m_used = cellsInPiece; // of the last piece
    size_t m_taken = 0;
};

CellMemory& Memory()
{
    static auto& memory = *new CellMemory; // grids may outlive statics
    return memory;
}

}

void* CZynGridItem::operator new(size_t size)
{
    // Derived classes inherit this operator, and those with fields of their own are larger than a
    // place in the pool, so they go to the heap.
    return size == sizeof(CZynGridItem) ? Memory().Take() : ::operator new(size);
}

void CZynGridItem::operator delete(void* item, size_t size)
{
    // The destructor is virtual, so size is that of the real class, and the test takes the same
    // way as operator new did.
    if (size == sizeof(CZynGridItem))
        Memory().Give(item);
    else
        ::operator delete(item);
}

const CZynGridItem::Extras& CZynGridItem::NoExtras()
{
    // Shared by all cells without Extras, so it must stay as constructed; writers go through
    // MakeExtras.
    static const Extras none;
    return none;
}

CZynGridItem::Extras& CZynGridItem::MakeExtras()
{
    if (!m_pExtras)
        m_pExtras = std::make_unique<Extras>();
    return *m_pExtras;
}

// Defined here and not in the header, where CZynHyperlinkText is only declared: its unique_ptr
// needs the whole type to delete it.
CZynGridItem::Extras::Extras() = default;

CZynGridItem::Extras::~Extras()
{
    // An adornment with m_bOwned FALSE is left to whoever made it.
    if (adornment && adornment->m_bOwned)
        delete adornment;
}

CZynGridItem::~CZynGridItem()
{
    // The derived part is gone by now, so only this class's versions can run. A derived class with
    // an editor of its own has to close it in its own destructor.
    CZynGridItem::DestroyInPlaceEdit();
    CZynGridItem::SetMerged(nullptr);
}

CZynGridCtrl* CZynGridItem::GetGrid() const
{
    return m_pRow ? m_pRow->GetGrid() : nullptr;
}

CZynGridItemID CZynGridItem::GetID() const
{
    return {m_pRow ? m_pRow->GetIndex() : -1, m_nColumn};
}

CRect CZynGridItem::GetRect() const
{
    // Rows are placed late, so m_rect may be out of date until the row has been asked.
    if (m_pRow)
        m_pRow->EnsurePlaced();
    return m_rect;
}

CRect CZynGridItem::GetButtonRect() const
{
    if (m_pRow)
        m_pRow->EnsurePlaced();
    return m_rectButton;
}

void CZynGridItem::Redraw()
{
    CZynGridCtrl* grid = GetGrid();
    if (!grid || !grid->m_hWnd || !m_pRow)
        return;
    CRect rect = GetShownRect();
    rect.InflateRect(1, 1); // with its lines
    grid->InvalidateRect(&rect, FALSE);
    // The walk ends at the first parent that isn't an automatic group, even if there are such
    // groups above it.
    for (CZynGridRow* group = m_pRow->GetParentRow(); group && group->IsAutoGroup(); group = group->GetParentRow())
        group->RedrawRow(); // whose text may be a sum
}

// The cell, or its block, with an editor that needs more room.
CRect CZynGridItem::GetShownRect()
{
    CRect rect = m_pRow->GetItemRect(this);
    CWnd* edit = GetInPlaceWnd();
    if (!edit || !edit->m_hWnd || !(edit->GetStyle() & WS_VISIBLE))
        return rect;
    // The editor's rectangle comes in screen coordinates. Only left and right grow: a cell from
    // 100 to 160 with an editor from 100 to 220 gives 100 to 220, with the cell's own top and
    // bottom.
    CRect editRect;
    edit->GetWindowRect(&editRect);
    GetGrid()->ScreenToClient(&editRect);
    rect.left = std::min(rect.left, editRect.left);
    rect.right = std::max(rect.right, editRect.right);
    return rect;
}

// --- Value and text

void CZynGridItem::Init() {}

void CZynGridItem::InitFlags()
{
    if (m_value.vt != VT_BOOL)
        return;
    m_dwFlags |= OptionsList;
    m_bAllowEdit = false;
}

void CZynGridItem::SetValue(const COleVariant& value, BOOL redraw)
{
    // An empty item takes any type; afterwards new values are converted. An item with VT_I4 stores
    // the text "12" as 12 and ignores "abc" without a word. The second call goes through the
    // virtual function with a matching type, so it doesn't convert again.
    if (m_value.vt != VT_EMPTY && value.vt != m_value.vt) { // the item keeps its type
        COleVariant converted;
        if (SUCCEEDED(VariantChangeType(&converted, &value, 0, m_value.vt)) && converted.vt == m_value.vt)
            SetValue(converted, redraw);
        return;
    }
    if (m_bEditing && m_value == value)
        return; // the program refreshes all cells, and the user goes on typing
    CZynGridCtrl* grid = GetGrid();
    if (m_bEditing && grid)
        grid->m_edit.firstValue = std::nullopt; // Escape keeps the program's
    CWnd* edit = m_bEditing ? GetInPlaceWnd() : nullptr;
    // A text editor stays open and gets the new text below. Any other editor is closed before the
    // value changes and opened again after it.
    const BOOL takesText = edit && edit->IsKindOf(RUNTIME_CLASS(CEdit));
    // Others open again around the value, which nobody is told.
    const BOOL opensAgain = m_bEditing && !takesText && grid;
    // Kept, because opening again overwrites the reason for which the user's editing began; it is
    // put back at the end.
    const DWORD reason = opensAgain ? grid->m_edit.beginReason : 0;
    if (opensAgain)
        grid->SetBeginEditReason(ZynGridBeginAgain);
    if (m_bEditing && !takesText)
        OnEndEdit();
    // Has to be found out before m_value is overwritten.
    const BOOL becomesYesOrNo = m_value.vt == VT_EMPTY && value.vt == VT_BOOL;
    m_value = value;
    if (becomesYesOrNo)
        InitFlags(); // it is chosen from a list, never typed
    // FormatItem takes the text from the links when there are any, so they must know the new value
    // before a label is made.
    RefreshHyperlinkText();
    m_bLabelDirty = true;
    // A long text may reach into the neighbours, so the cell's own rectangle isn't enough.
    if (redraw && grid && grid->m_bTextSpill)
        m_pRow->RedrawRow();
    if (redraw)
        Redraw();
    if (takesText) {
        CString text;
        edit->GetWindowText(text);
        // Setting the text moves the caret to the start, so it is left alone when nothing differs.
        if (const CString newText = FormatItem(); newText != text)
            edit->SetWindowText(newText);
    }
    if (!opensAgain)
        return;
    const HWND hwnd = grid->m_hWnd;
    // Opening the editor may bring down the grid or this item. The handle and the weak reference
    // are taken before it, and both are checked before a member is touched again.
    const WeakRef<CZynGridItem> self = this;
    CPoint corner = GetRect().TopLeft();
    const BOOL editing = grid->EditItem(m_pRow, &corner);
    if (!grid->LivesAs(hwnd) || !self)
        return;
    grid->SetBeginEditReason(reason);
    if (!editing) // now it has ended
        NotifyEndEdit();
}

CString& CZynGridItem::GetLabel()
{
    // The main item gets itself back from GetMergedMainItem; without the second test it would call
    // itself forever.
    if (CZynGridItem* main = GetMergedMainItem(); main && main != this)
        return main->GetLabel();
    if (m_bLabelDirty) {
        m_strLabel = FormatItem();
        // Cleared before the grid is told, so that a GetLabel from there finds the text ready and
        // doesn't make it again.
        m_bLabelDirty = false;
        if (CZynGridCtrl* grid = GetGrid())
            grid->MarkFilterMatch(this);
    }
    // Asked on every call, even while the kept text is still good.
    if (GetExtras().labelCallback)
        CallLabelCallback();
    return m_strLabel;
}

void CZynGridItem::CallLabelCallback()
{
    if (CZynGridCtrl* grid = GetGrid())
        grid->OnItemLabel(this, m_strLabel);
}

// A number of the system as its user writes it
static CString ToText(const COleVariant& value)
{
    COleVariant text;
    return SUCCEEDED(VariantChangeType(&text, &value, 0, VT_BSTR)) ? CString(text.bstrVal) : CString();
}

CString CZynGridItem::FormatItem()
{
    if (CZynGridItem* main = GetMergedMainItem(); main && main != this)
        return main->FormatItem();
    CString text;
    switch (m_value.vt) {
    case VT_I2: text.Format(u"%d", m_value.iVal); break;
    case VT_I4:
    case VT_INT: text.Format(u"%d", int(m_value.lVal)); break;
    case VT_UI1: text.Format(u"%u", m_value.bVal); break;
    case VT_UI2: text.Format(u"%u", m_value.uiVal); break;
    case VT_UI4:
    case VT_UINT: text.Format(u"%u", unsigned(m_value.ulVal)); break;
    case VT_R4:
    case VT_R8:
        // Only the text is rounded: 3.14159 shows as 3.14, or 3,14 with a decimal comma, and the
        // value keeps its digits. The format writes no thousands separators, so the one point is
        // the decimal one.
        text.Format(u"%.2f", m_value.vt == VT_R4 ? double(m_value.fltVal) : m_value.dblVal);
        text.Replace(u'.', CZynCommonTools::GetDecimalSeparator());
        break;
    case VT_CY:
    case VT_DECIMAL:
    case VT_I8:
    case VT_UI8: return ToText(m_value);
    case VT_DATE: return COleDateTime(m_value.date).Format(DWORD(0), LANG_USER_DEFAULT);
    // With links the stored string holds their markup, and the plain text is what the user reads.
    case VT_BSTR: return GetHyperlinkText() ? GetHyperlinkText()->GetPlainText() : CString(m_value.bstrVal);
    case VT_BOOL: {
        CZynGridCtrl* grid = GetGrid();
        if (m_value.boolVal)
            return grid ? grid->m_strTrue : CString(u"True");
        return grid ? grid->m_strFalse : CString(u"False");
    }
    default: break;
    }
    return text;
}

CString CZynGridItem::FormatHTML()
{
    if (CZynHyperlinkText* links = GetHyperlinkText())
        return links->ExportToHTML();
    CString text = FormatItem();
    // An empty table cell could collapse, so it gets a space that doesn't break.
    if (text.IsEmpty())
        return u"&nbsp;";
    // Must come before the line breaks are put in, or their tags would be escaped too.
    if (CZynGridCtrl* grid = GetGrid())
        grid->EscapeHTML(text);
    // A "\r\n" then gives one break, not a break and a stray character.
    text.Remove('\r');
    text.Replace(u"\n", u"<br style=\"mso-data-placement:same-cell\">"); // else spreadsheets begin a new row
    return text;
}

// Nothing typed is 0. Amounts may have their currency, shares their sign, as spreadsheets write them.
template <class Value>
static bool Parse(CString text, Value& value)
{
    if (text.Trim().IsEmpty())
        text = u"0";
    // The percent sign is dropped, not applied: "12 %" gives 12, not 0.12.
    text.TrimRight(u" %\u00A0\u202F");
    // Whole numbers are read as such first, because a double is exact only up to 2^53 and would
    // change long 64-bit values.
    if constexpr (std::is_integral_v<Value>)
        if (platform::ReadWrittenWhole(text, value))
            return true;
    const std::optional<double> number = platform::ReadWrittenReal(text);
    if (!number)
        return false;
    // Refuses fractions such as 2.5, and NaN, which differs from itself. The upper bound is the
    // first number that no longer fits: 32768 for a short. For 64 bits the maximum already rounds
    // up to 2^63 as a double, so that comparing with > would let 2^63 through.
    if constexpr (std::is_integral_v<Value>)
        if (*number != std::floor(*number) || *number < double(std::numeric_limits<Value>::min()) ||
            *number >= double(std::numeric_limits<Value>::max()) + 1)
            return false;
    value = Value(*number);
    return true;
}

// What doesn't fit the type is refused, so that the editor stays and nothing else is stored than was typed.
BOOL CZynGridItem::TextToVar(const CString& text)
{
    // Parse writes its target only when it succeeds, so a refused text leaves m_value as it was.
    switch (m_value.vt) {
    case VT_I2:
        if (!Parse(text, m_value.iVal))
            return FALSE;
        break;
    case VT_I4:
    case VT_INT:
        if (!Parse(text, m_value.lVal))
            return FALSE;
        // A VT_INT value goes on as VT_I4; both are read from lVal.
        m_value.vt = VT_I4;
        break;
    case VT_UI1:
        if (!Parse(text, m_value.bVal))
            return FALSE;
        break;
    case VT_UI2:
        if (!Parse(text, m_value.uiVal))
            return FALSE;
        break;
    case VT_UI4:
    case VT_UINT:
        if (!Parse(text, m_value.ulVal))
            return FALSE;
        break;
    case VT_I8: // a `long` of the program
        if (!Parse(text, m_value.llVal))
            return FALSE;
        break;
    case VT_UI8:
        if (!Parse(text, m_value.ullVal))
            return FALSE;
        break;
    case VT_R4:
        if (!Parse(text, m_value.fltVal))
            return FALSE;
        break;
    case VT_R8:
        if (!Parse(text, m_value.dblVal))
            return FALSE;
        break;
    case VT_CY:
    case VT_DECIMAL:
    case VT_DATE: {
        // An empty amount counts as 0, as with the other numbers. An empty date is not turned into
        // 0, which would be a real day, and goes to the conversion as it is.
        COleVariant value(text.IsEmpty() && m_value.vt != VT_DATE ? CString(u"0") : text);
        COleVariant converted;
        if (FAILED(VariantChangeType(&converted, &value, 0, m_value.vt)))
            return FALSE;
        m_value = converted;
        break;
    }
    case VT_BSTR: m_value = COleVariant(text); break;
    case VT_BOOL: {
        CZynGridCtrl* grid = GetGrid();
        const CString yes = grid ? grid->m_strTrue : CString(u"True"); // spreadsheets write TRUE
        // Nothing is refused here: the grid's word for yes in any case gives TRUE, and whatever
        // else is typed, even "1", gives FALSE.
        m_value.boolVal = text.CompareNoCase(yes) ? VARIANT_FALSE : VARIANT_TRUE;
        break;
    }
    default: break;
    }
    RefreshHyperlinkText();
    return TRUE;
}

BOOL CZynGridItem::ChangeType(VARTYPE type)
{
    if (m_value.vt == type)
        return TRUE;
    // Converted apart, so that a failure leaves the item's value and type alone.
    COleVariant converted;
    if (FAILED(VariantChangeType(&converted, &m_value, 0, type)))
        return FALSE;
    m_value = converted;
    m_bLabelDirty = true;
    return TRUE;
}

BOOL CZynGridItem::IsValueEqual(const COleVariant& value)
{
    return ChangeType(value.vt);
}

BOOL CZynGridItem::ResetValue(BOOL redraw)
{
    CZynGridCtrl* grid = GetGrid();
    // There are two ways to clear. This one resets the item with its type, colours, mask and
    // options, so that the next SetValue may bring any type; the other only empties the value.
    if (!grid || grid->m_bClearResetsItem) {
        if (m_bEditing)
            OnEndEdit();
        m_value.Clear();
        // The Extras themselves stay, since adornment, callbacks and links aren't part of this
        // reset.
        if (m_pExtras) {
            Extras& extras = *m_pExtras;
            extras.editMask.Empty();
            extras.editTemplate.Empty();
            extras.validCharacters.Empty();
            extras.listMinWidth = NoExtras().listMinWidth;
            extras.listHeight = NoExtras().listHeight;
            extras.spinMin = extras.spinMax = 0;
            RemoveAllOptions();
        }
        m_bEnabled = m_bAllowEdit = true;
        // In a row of several lines a text goes on beginning at the top and being broken.
        m_dwFlags &= m_pRow && m_pRow->GetLines() > 1 ? AlignTop | MultiLine | WordWrap : 0;
        SetBackgroundColor(NoColor, FALSE);
        SetTextColor(NoColor, FALSE);
        RefreshHyperlinkText();
        m_bLabelDirty = true;
        if (redraw)
            Redraw();
    } else {
        // The item keeps its type here, so the empty value is converted to it: a number becomes 0
        // and a text becomes "".
        SetValue(COleVariant(), redraw);
    }
    // Data and image go in both ways, and before OnItemChanged, so that whoever is told finds the
    // item as it will stay.
    m_dwData = 0;
    m_nImage = -1;
    OnItemChanged();
    return TRUE;
}

BOOL CZynGridItem::GetStringValue(CString& text)
{
    text.Empty();
    if (m_value.vt == VT_BSTR)
        text = m_value.bstrVal;
    return m_value.vt == VT_BSTR;
}

BOOL CZynGridItem::StartsWith(TCHAR ch, const CString& text)
{
    // Compares by the user's language and without case, and looks at the first character of the
    // text only.
    return !text.IsEmpty() && CString(ch).CollateNoCase(CString(text[0])) == 0;
}

void CZynGridItem::CopyFrom(const CZynGridItem& source)
{
    // Row, column, block, editor and selection aren't copied, as they belong to the place where
    // this cell stands.
    m_value = source.m_value;
    m_dwData = source.m_dwData;
    m_strLabel = source.m_strLabel;
    m_dwFlags = source.m_dwFlags;
    m_nImage = source.m_nImage;
    m_dwHighlight = source.m_dwHighlight;
    m_bEnabled = source.m_bEnabled;
    m_bAllowEdit = source.m_bAllowEdit;
    m_bReadOnly = source.m_bReadOnly;
    // Not a plain assignment, because the editor's brush of the old colour has to go too.
    SetBackgroundColor(source.m_clrBack, FALSE);
    m_clrText = source.m_clrText;
    // Also needed when only this cell has Extras: GetExtras of the source then gives the defaults,
    // which replace the old settings. The adornment isn't copied, as two owners would delete it
    // twice.
    if (m_pExtras || source.m_pExtras) {
        Extras& extras = MakeExtras();
        const Extras& other = source.GetExtras();
        extras.editMask = other.editMask;
        extras.editTemplate = other.editTemplate;
        extras.validCharacters = other.validCharacters;
        extras.listMinWidth = other.listMinWidth;
        extras.listHeight = other.listHeight;
        // AddOption appends, so the cell's own options have to go first. The source must be
        // another cell, or its options would be gone before they are read.
        RemoveAllOptions();
        for (int option = 0; option < source.GetOptionCount(); ++option)
            AddOption(source.GetOption(option), source.GetOptionData(option));
        extras.spinMin = other.spinMin;
        extras.spinMax = other.spinMax;
        extras.dataBar = other.dataBar;
        extras.colorScale = other.colorScale;
        extras.iconSet = other.iconSet;
        extras.labelCallback = other.labelCallback;
        extras.imageCallbacks = other.imageCallbacks;
        if (!other.hyperlinkText) {
            extras.hyperlinkText.reset();
        } else {
            if (!extras.hyperlinkText)
                extras.hyperlinkText = std::make_unique<CZynHyperlinkText>();
            extras.hyperlinkText->CopyFrom(*other.hyperlinkText);
        }
    }
    RefreshHyperlinkText();
    m_bLabelDirty = true; // the source's text may still wait to be made
}

// --- What a host sets

static DWORD Replace(DWORD flags, DWORD set, DWORD group)
{
    // Setting AlignTop (0x0010) on AlignMiddle (0x0020) gives 0x0010; without this both bits would
    // stand, 0x0030. If set names none of the group, the old alignment stays.
    return set & group ? flags & ~group : flags;
}

void CZynGridItem::SetItemFlags(DWORD set, DWORD clear)
{
    DWORD flags = m_dwFlags & ~clear;
    flags = Replace(flags, set, HorzAlignMask); // one of each
    flags = Replace(flags, set, VertAlignMask);
    // Set comes after clear, so a flag named in both ends up set.
    m_dwFlags = flags | set;
}

void CZynGridItem::SetEditMask(LPCTSTR mask, LPCTSTR editTemplate, LPCTSTR validCharacters)
{
    Extras& extras = MakeExtras();
    // A null pointer makes the string empty, so each call replaces all three and keeps none of the
    // earlier ones.
    extras.editMask = mask;
    extras.editTemplate = editTemplate;
    extras.validCharacters = validCharacters;
}

void CZynGridItem::AddOption(LPCTSTR text, DWORD data)
{
    Extras& extras = MakeExtras();
    // Text and data stand in two lists and belong together by index, so they must grow and be
    // emptied together.
    extras.options.AddTail(text);
    extras.optionData.AddTail(data);
}

void CZynGridItem::RemoveAllOptions()
{
    if (!m_pExtras)
        return;
    m_pExtras->options.RemoveAll();
    m_pExtras->optionData.RemoveAll();
}

CString CZynGridItem::GetOption(int option) const
{
    const CStringList& options = GetExtras().options;
    // FindIndex gives null past the end, so a bad index on either side ends in an empty string.
    const POSITION position = option < 0 ? nullptr : options.FindIndex(option);
    return position ? options.GetAt(position) : CString();
}

DWORD CZynGridItem::GetOptionData(int option) const
{
    const CList<DWORD, DWORD>& data = GetExtras().optionData;
    const POSITION position = option < 0 ? nullptr : data.FindIndex(option);
    return position ? data.GetAt(position) : 0;
}

void CZynGridItem::SetListSize(int minWidth, int height)
{
    MakeExtras().listMinWidth = minWidth;
    MakeExtras().listHeight = height;
}

void CZynGridItem::EnableItem(BOOL enable, BOOL redraw)
{
    m_bEnabled = enable != FALSE;
    if (redraw)
        Redraw();
}

void CZynGridItem::SetImage(int image, int selectedImage, int overlay)
{
    if (image == m_nImage && selectedImage == GetSelectedImage() && overlay == GetOverlayImage())
        return;
    m_nImage = image;
    // The defaults -1 and 0 need no Extras. Where Extras exist they are written all the same, or
    // earlier images would stay.
    if (m_pExtras || selectedImage >= 0 || overlay > 0) {
        MakeExtras().selectedImage = selectedImage;
        MakeExtras().overlayImage = overlay;
    }
    Redraw();
    if (m_bEditing && GetGrid())
        GetGrid()->RepositionInplaceEditor(); // beside it
}

void CZynGridItem::SetSpinRange(int minimum, int maximum)
{
    MakeExtras().spinMin = minimum;
    MakeExtras().spinMax = maximum;
}

void CZynGridItem::SetBackgroundColor(COLORREF color, BOOL redraw)
{
    // The brush was made in the old colour, and an editor would go on painting with it.
    if (m_pExtras && m_pExtras->editBrush.GetSafeHandle())
        m_pExtras->editBrush.DeleteObject();
    m_clrBack = color;
    if (redraw)
        Redraw();
}

void CZynGridItem::SetTextColor(COLORREF color, BOOL redraw)
{
    m_clrText = color;
    if (redraw)
        Redraw();
}

void CZynGridItem::SetDataBarValue(int percent)
{
    // exchange stores the new percentage and gives back the old one, so an unchanged value costs
    // no redraw. The two functions below work alike.
    if (std::exchange(MakeExtras().dataBar, percent) != percent)
        Redraw();
}

void CZynGridItem::SetColorScaleValue(int percent)
{
    if (std::exchange(MakeExtras().colorScale, percent) != percent)
        Redraw();
}

void CZynGridItem::SetIconSetValue(int percent)
{
    if (std::exchange(MakeExtras().iconSet, percent) != percent)
        Redraw();
}

void CZynGridItem::SetAdornment(CZynGridItemAdornment* adornment)
{
    CZynGridItemAdornment* previous = std::exchange(MakeExtras().adornment, adornment);
    // Setting the same adornment again must not delete it, as it is the one just stored.
    if (previous && previous != adornment && previous->m_bOwned)
        delete previous;
    Redraw();
}

void CZynGridItem::SetCallbacks(BOOL label, DWORD images)
{
    MakeExtras().labelCallback = label;
    MakeExtras().imageCallbacks = images;
}

// --- Links in the text

void CZynGridItem::EnableHyperlinks(BOOL enable, const void* options, BOOL redraw)
{
    if (!enable) {
        if (m_pExtras)
            m_pExtras->hyperlinkText.reset();
    } else {
        Extras& extras = MakeExtras();
        if (!extras.hyperlinkText)
            extras.hyperlinkText = std::make_unique<CZynHyperlinkText>();
        // Taken from the flags as they are now, so MultiLine has to be set before links are
        // enabled.
        extras.hyperlinkText->m_bSingleLine = !(m_dwFlags & MultiLine);
        extras.hyperlinkText->SetOptions(static_cast<const CZynHyperlinkText::Options*>(options));
        // The text is read again only after the options are in place, so that they apply to it.
        RefreshHyperlinkText();
    }
    // Overwrites what AllowEdit set before: a cell with links can't be typed in, and switching
    // them off allows it again.
    m_bAllowEdit = !enable;
    m_bLabelDirty = true;
    if (redraw)
        Redraw();
}

void CZynGridItem::RefreshHyperlinkText()
{
    CString text;
    // Only the item's own links are filled here, not the main item's, and only from a text value.
    if (CZynHyperlinkText* own = GetExtras().hyperlinkText.get(); own && GetStringValue(text))
        own->SetText(text);
}

CZynHyperlinkText* CZynGridItem::GetHyperlinkText() const
{
    // GetMergedMainItem isn't const, hence the cast. While the block is parted there is no main
    // item, and the cell answers for itself.
    const CZynGridItem* main = m_pMerged ? const_cast<CZynGridItem*>(this)->GetMergedMainItem() : nullptr;
    return (main ? main : this)->GetExtras().hyperlinkText.get();
}

int CZynGridItem::HitTestLink(CPoint point) const
{
    return GetHyperlinkText() ? GetHyperlinkText()->HitTest(point, TRUE) : -1;
}

BOOL CZynGridItem::ClickLink(int link)
{
    CZynHyperlinkText* links = GetHyperlinkText();
    // A negative number stands for the focused link. If there is none, GetLinkText is what turns
    // the call down.
    if (links && link < 0)
        link = links->GetFocusedLink();
    CString text, target;
    if (!links || !links->GetLinkText(link, text))
        return FALSE;
    links->GetLinkHref(link, target);
    OnClickLink(link, text, target);
    return TRUE;
}

BOOL CZynGridItem::IsEditable()
{
    CZynGridCtrl* grid = GetGrid();
    return !grid || grid->IsEditEnabled();
}

BOOL CZynGridItem::IsAllowEdit()
{
    return m_bAllowEdit && m_bEnabled && !GetHyperlinkText();
}

// --- Merged cells

void CZynGridItem::SetMerged(CZynGridMergedRange* range)
{
    // The new block is joined before the old one is left. When both are the same, its count goes
    // up before it goes down and doesn't touch zero in between.
    if (range)
        range->AddItem(this);
    if (CZynGridMergedRange* previous = std::exchange(m_pMerged, range))
        previous->RemoveItem(this);
    // The label may come from another item now, or from this one again.
    m_bLabelDirty = true;
}

CZynGridMergedRange* CZynGridItem::GetMerged()
{
    // m_pMerged is kept while the block is parted, so the cells belong together again once it is
    // shown.
    return m_pMerged && m_pMerged->IsShown() ? m_pMerged : nullptr;
}

CRect CZynGridItem::GetMergedCellsRect()
{
    CZynGridMergedRange* range = GetMerged();
    CZynGridCtrl* grid = GetGrid();
    if (!range || !grid)
        return CRect(0, 0, 0, 0);
    // The range's rectangle is only as good as its last placing, so the grid places it first.
    grid->PlaceMergedRange(*range);
    return range->GetRect();
}

BOOL CZynGridItem::GetMergedCellRange(CZynGridRange& range)
{
    if (!GetMerged())
        return FALSE;
    range = m_pMerged->GetRange();
    return TRUE;
}

CZynGridItem* CZynGridItem::GetMergedMainItem()
{
    return GetMerged() ? m_pMerged->GetMainItem() : nullptr;
}

// The row has placed the item; the block may stand elsewhere, too.
void CZynGridItem::RedrawMerged()
{
    // Called for its side effect, the placing of the block; the rectangle isn't needed.
    GetMergedCellsRect();
}
