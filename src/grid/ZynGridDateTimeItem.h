#pragma once
// A date, a time, or both, edited as in a date picker.

#include "controls/ZynDateTimeCtrl.h"
#include "grid/ZynGridItem.h"

class CZynGridInPlaceDateTimeCtrl : public CZynDateTimeCtrl
{
public:
    void Open() { OnDropButton(FALSE); }

    void OnDateChanged() override;
    void OnListClosed() override;
    void OnCalendarClosed(const COleDateTime& date) override;

    COleVariant m_firstValue; // of the item, with whether it had one
    BOOL m_bHadValue = TRUE;
    BOOL m_bChosen = FALSE; // the date is the user's, not only a proposal

private:
    void EndEdit();
};

class CZynGridDateTimeItem : public CZynGridItem
{
    DECLARE_SERIAL(CZynGridDateTimeItem)

public:
    enum DateTimeFlag : UINT { ShowDate = 0x2, ShowTime = 0x4, CheckBox = 0x8, Seconds = 0x100, TimeList = 0x200 };

    CZynGridDateTimeItem();

    void SetDateTimeFlags(UINT flags);
    UINT GetDateTimeFlags() const { return m_nDateTimeFlags; }
    void SetEmptyText(LPCTSTR text); // while the check box is off
    void SetHasValue(BOOL hasValue); // FALSE: the check box is off, and the value waits behind it
    BOOL HasValue() const { return m_bHasValue; }

    CString FormatItem() override;
    BOOL TextToVar(const CString& text) override;
    void SetValue(const COleVariant& value, BOOL redraw = TRUE) override; // an empty one: there is no date
    void CopyFrom(const CZynGridItem& source) override;
    BOOL CanSpillText() override { return FALSE; }
    BOOL OnDblClk(CPoint point) override { return TRUE; }
    void OnColorThemeChanged() override { OnSetEditFocus(FALSE); }

    void CalcEditRects(CRect& editRect, CRect& spinRect) override;
    CWnd* CreateInPlaceEdit(CRect rect, BOOL& setText) override;
    void OnSetEditFocus(BOOL redraw) override;
    BOOL OnUpdateValue() override;
    void OpenList() override;
    BOOL OnUpdateInPlaceText(UINT ch) override;
    BOOL OnEditKey(UINT key) override;
    BOOL IsComboDroppedDown() override;
    BOOL OnKillFocus(CWnd*) override { return !IsComboDroppedDown(); }
    BOOL OnEditKillFocus() override { return !IsComboDroppedDown(); }

    void ReadFromArchive(CArchive& archive, BOOL skip) override;
    void WriteToArchive(CArchive& archive) override;

protected:
    CZynDateTimeCtrl* GetPicker() const; // null while nothing is edited
    void WidenForParts(CZynDateTimeCtrl& picker, CRect& rect) const;
    COleDateTime GetDate() const;
    BOOL IsCleared() const; // as a date that would be one of 1899
    COleDateTime GetPickedDate(const CZynDateTimeCtrl& picker) const;
    void TakeBack(const CZynGridInPlaceDateTimeCtrl& picker);
    BOOL HasPart(DateTimeFlag part) const
    {
        return (m_nDateTimeFlags & part) || !(m_nDateTimeFlags & (ShowDate | ShowTime));
    }

    UINT m_nDateTimeFlags = 0; // neither date nor time: both
    BOOL m_bHasValue = TRUE;
    CString m_strEmpty;
};
