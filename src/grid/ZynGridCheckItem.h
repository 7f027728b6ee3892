/*
 * Declares a grid cell that holds one of three states and draws it as a check box, switch or radio
 * button, with an optional text beside it. Typing a space reaches Toggle through
 * OnUpdateInPlaceText, while OnEdit refuses text editing. Hit tests use m_rectBox, the place of
 * the last drawing, so they answer for what was last on screen and not for a layout still to be
 * drawn.
 */
#pragma once
// A check box, a radio button or a switch, with a text if there is one.

#include "grid/ZynGridItem.h"

class CZynGridCheckItem : public CZynGridItem
{
    DECLARE_SERIAL(CZynGridCheckItem)

public:
    enum Style { CheckBox, Switch, RadioButton };

    // DECLARE_SERIAL creates objects through a constructor without arguments, so this one has to
    // stay.
    CZynGridCheckItem() : CZynGridCheckItem(FALSE) {}
    explicit CZynGridCheckItem(BOOL checked, DWORD data = 0, int style = CheckBox);

    int GetState();                               // 0 off, 1 on, 2 neither
    void SetState(int state, BOOL redraw = TRUE); // tells the grid's owner, which SetValue doesn't
    virtual BOOL Toggle();                        // FALSE: it can't be changed
    const CString& GetText() const { return m_strText; }
    void SetText(LPCTSTR text);
    int GetStyle() const { return m_nStyle; }
    void SetStyle(int style, BOOL threeState = FALSE);
    void SetColors(COLORREF onColor, COLORREF offColor);

    // Gives out m_strText itself, so writing through the reference changes the text without
    // passing SetText.
    CString& GetLabel() override { return m_strText; }
    CString FormatItem() override { return CString(); }
    CString FormatText() override;
    CString FormatHTML() override;
    BOOL TextToVar(const CString& text) override;
    BOOL ResetValue(BOOL redraw) override;
    void CopyFrom(const CZynGridItem& source) override;
    BOOL IsAllowEdit() override { return IsEnabled(); }
    BOOL CanSpillText() override { return FALSE; }

    void OnDrawValue(CDC* dc, CRect rect) override;
    void OnPrintValue(CDC* dc, CRect rect) override;
    int GetButtonWidth(CZynGridCtrl* grid) override;
    int GetContentWidth(CDC* dc) override;
    CString GetValueTooltip() override { return IsValueTruncated() ? m_strText : CString(); }
    CRect GetTooltipRect() override;

    BOOL HitTestCheckBox(CPoint point) override { return m_rectBox.PtInRect(point); }
    BOOL RelayMouseMessage(UINT message, CPoint point) override;
    // The test for a space comes first, so no other character can toggle. The answer is FALSE as
    // well when Toggle refuses.
    BOOL OnUpdateInPlaceText(UINT ch) override { return ch == ' ' && Toggle(); }
    BOOL OnEdit(LPPOINT) override { return FALSE; } // whatever AllowEdit was told

    void ReadFromArchive(CArchive& archive, BOOL skip) override;
    void WriteToArchive(CArchive& archive) override;

    BOOL OnSetAccData(LONG child) override;
    HRESULT accDoDefaultAction(VARIANT child) override;

protected:
    // The third state counts for check boxes only: a switch with m_bThreeState set still has two.
    BOOL HasThreeStates() const { return m_bThreeState && m_nStyle == CheckBox; }
    void DrawText(CDC* dc, CRect rect, BOOL printing);

    CString m_strText;
    BOOL m_bThreeState = FALSE;
    int m_nStyle = CheckBox;
    COLORREF m_clrOn = 0xFF000000;
    COLORREF m_clrOff = 0xFF000000;
    // Empty until the first drawing, and an empty rectangle contains no point.
    CRect m_rectBox = CRect(0, 0, 0, 0); // as last drawn
};
