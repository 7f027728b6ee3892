// What is kept of a cell in archives: on the clipboard, in drags.

#include "grid/ZynGridCtrl.h"

// Writes a cell to an archive and reads it back. The stream carries no field names, so
// WriteToArchive and ReadFromArchive must keep the same order and the same widths, and a change to
// one needs the same change in the other. Lists are preceded by their counts. Reading fills local
// variables first and then either applies them or, with skip, only moves the archive past the
// cell.
void CZynGridItem::Serialize(CArchive& archive)
{
    if (archive.IsLoading())
        ReadFromArchive(archive, FALSE);
    else
        WriteToArchive(archive);
}

void CZynGridItem::WriteToArchive(CArchive& archive)
{
    COleVariant value = m_value; // types that only live in memory as their nearest others
    // A decimal goes out as its text and comes back as a string; the two integer types only change
    // their label, as the 32 bits stay the same.
    if (value.vt == VT_DECIMAL)
        value = COleVariant(FormatItem());
    else if (value.vt == VT_INT)
        value.vt = VT_I4;
    else if (value.vt == VT_UINT)
        value.vt = VT_UI4;
    const Extras& extras = GetExtras();
    archive << value << m_dwData << extras.editMask << extras.editTemplate << extras.validCharacters;
    archive << LONG(GetOptionCount());
    for (POSITION position = extras.options.GetHeadPosition(); position;)
        archive << extras.options.GetNext(position);
    archive << LONG(extras.optionData.GetCount());
    for (POSITION position = extras.optionData.GetHeadPosition(); position;)
        archive << extras.optionData.GetNext(position);
    archive << LONG(extras.listMinWidth) << LONG(extras.listHeight);
    archive << LONG(m_bEnabled) << LONG(m_bAllowEdit) << m_dwFlags << LONG(extras.spinMin) << LONG(extras.spinMax);
    archive << DWORD(m_clrBack) << DWORD(m_clrText) << LONG(m_nImage);
}

void CZynGridItem::ReadFromArchive(CArchive& archive, BOOL skip)
{
    // All of it is read before the item changes: an archive may end too early.
    COleVariant value;
    DWORD data = 0, flags = 0, back = 0, text = 0;
    CString mask, editTemplate, characters;
    archive >> value >> data >> mask >> editTemplate >> characters;
    const auto readNumber = [&archive] {
        LONG number = 0;
        archive >> number;
        return number;
    };
    std::vector<CString> options;
    // A count of zero or less reads no entries.
    for (LONG left = readNumber(); left > 0; --left)
        archive >> options.emplace_back();
    std::vector<DWORD> optionData;
    for (LONG left = readNumber(); left > 0; --left)
        archive >> optionData.emplace_back();
    const LONG minWidth = readNumber(), height = readNumber();
    const BOOL enabled = readNumber() != 0, allowEdit = readNumber() != 0;
    archive >> flags;
    const LONG spinMin = readNumber(), spinMax = readNumber();
    archive >> back >> text;
    const LONG image = readNumber();
    if (skip)
        return;

    m_value = value;
    m_dwData = data;
    m_dwFlags = flags;
    m_bEnabled = enabled;
    m_bAllowEdit = allowEdit;
    SetBackgroundColor(back, FALSE);
    m_clrText = text;
    m_nImage = int(image);
    const Extras& none = NoExtras();
    // An item that has extras already must be reset even if the archive holds only defaults.
    // Option data alone doesn't count, since it is used only together with an option.
    if (m_pExtras || !mask.IsEmpty() || !editTemplate.IsEmpty() || !characters.IsEmpty() || !options.empty() ||
        minWidth != none.listMinWidth || height != none.listHeight || spinMin || spinMax) {
        SetEditMask(mask, editTemplate, characters);
        RemoveAllOptions();
        // Options beyond the stored data get 0: with three options and one number, the second and
        // third have 0.
        for (size_t option = 0; option < options.size(); ++option)
            AddOption(options[option], option < optionData.size() ? optionData[option] : 0);
        SetListSize(int(minWidth), int(height));
        SetSpinRange(int(spinMin), int(spinMax));
    }
    // The value was assigned directly, so what is derived from it, link text and label, has to be
    // renewed here.
    RefreshHyperlinkText();
    m_bLabelDirty = true;
}
