#pragma once
// A text that the user types, with a label before its box. While the element can be seen, a real edit lives in the box;
// the element draws everything around it. The command goes out on Enter, when the focus leaves and with each step of
// the spin buttons; its handler asks for the text, and perhaps for the reason. All edits of a command show one text.

#include <functional>
#include <memory>

#include "ribbon/ZynRibbonButton.h"

class CZynRibbonEditClearButton;
class CZynRibbonEditCtrl;
class CZynRibbonEditSpinButton;

class CZynRibbonEdit : public CZynRibbonButton
{
    DECLARE_DYNCREATE(CZynRibbonEdit)

public:
    enum LastChange { NotChanged, EnterPressed, FocusLost, SpinStep, ListChoice };
    enum TextAlign { AlignLeft, AlignCenter, AlignRight };

    // The width is that of the box, in pixels at 96 DPI.
    explicit CZynRibbonEdit(UINT id = 0, int width = 0, LPCTSTR text = nullptr, int smallImage = -1,
                            int simplifiedType = SimplifiedImage, BOOL hideInFullMode = FALSE);
    ~CZynRibbonEdit() override;

    void SetEditText(LPCTSTR text); // of all edits of the command; sends nothing
    CString GetEditText() const { return m_strEditText; }
    LastChange GetLastChange() const { return m_nLastChange; } // why the command was sent

    // A prompt while there is no text, and a button that empties it. FALSE: there is no box to type in.
    BOOL EnableSearchMode(BOOL enable, LPCTSTR prompt = nullptr);
    void SetSearchPrompt(LPCTSTR prompt);
    const CString& GetSearchPrompt() const { return m_strPrompt; }
    void EnableSpinButtons(int minimum, int maximum);
    void SetTextAlign(int align);
    void SetWidth(int width, BOOL inRow = FALSE);        // inRow: on a mini toolbar
    void SetMaxWidth(int width) { m_nMaxWidth = width; } // in device pixels; 0: none
    void SetTextLimit(int characters);
    void SetReadOnly(BOOL on);
    // The frame's suggestions, in a list (ZYLM_RIBBONEDIT_ON_FILL_AUTOCOMPLETE_LIST). What was typed stands out in the
    // colours; UnsetColor is the theme's.
    void EnableAutoComplete(BOOL enable, COLORREF text = NoColor, COLORREF fill = NoColor);
    BOOL HasSuggestions() const { return m_bSuggestions; }
    void KeepAccelerators(BOOL on) { m_bKeepAccelerators = on; } // of the frame, while the user types

    virtual BOOL HasEditBox() const { return TRUE; }
    virtual BOOL IsCollapsed() const { return FALSE; } // a button, until it is clicked
    virtual BOOL IsCommandSearchBox() const { return FALSE; }
    virtual void DropDown() {}
    BOOL OnClickOutside(CPoint point) override;
    virtual BOOL OnEditChange() { return FALSE; }
    virtual void OnSpin(NMUPDOWN* step) {} // before it; may change or refuse it
    virtual void OnEditSetFocus() {}
    virtual void OnEditKillFocus() {} // before the click that takes the focus has its effect
    virtual int FindAutoCompleteItem(const CString& typed, CString& result) { return -1; } // completes in the box
    virtual BOOL OnFillAutoCompleteList(const CString& text, CStringList& list);
    virtual void DrawSearchIcon(CDC* dc, CRect rect);

    // --- As an element
    COleVariant GetValueAsVariant(VARTYPE type) override;
    BOOL IsHighlighted() const override { return m_bHighlighted || m_bEditing; }
    BOOL IsEditing() const override { return m_bEditing; }
    CSize GetSmallSize(CDC* dc) override { return CalcSize(dc, FALSE); }
    CSize CalcMediumSize(CDC* dc) override { return CalcSize(dc, TRUE); }
    BOOL CanBeLarge() override { return FALSE; }
    BOOL CanBeMedium() override { return TRUE; }
    BOOL CanBeSmall() override { return TRUE; }
    BOOL CanBeStretched() override { return FALSE; }
    BOOL AllowsColumnAlignment() const override { return FALSE; }
    BOOL CanUsePanelCompactLayout() const override { return FALSE; }
    BOOL StretchesToGroupHeight() const override { return FALSE; }
    BOOL NeedsSeparatorAfter() const override { return FALSE; }
    BOOL IsPushLike() const override { return FALSE; }
    BOOL CanBeCustomized() const override { return FALSE; }
    int GetLayoutWidth() override { return m_sizePadding.cx; }
    int GetLayoutWidthCompact() override { return m_sizePadding.cx; }
    void OnRectChanged(CDC* dc) override;
    void OnDraw(CDC* dc) override;
    void Redraw() override;
    void OnFontChanged() override;
    void DrawInCustomizeList(CDC* dc, const CString& text, CRect rect, int imageWidth, BOOL selected = FALSE) override;
    BOOL BuildSearchResults(const CStringArray&, CZynRibbonElementArray&, int, BOOL, BOOL) override { return FALSE; }

    void ShowChildWindows(BOOL show) override;
    CWnd* GetHostedWindow() const override;
    void DestroyChildWindows() override;
    void ResetChildWindows() override;

    BOOL OnMouseButtonDown(CPoint point) override;
    BOOL OnMouseButtonUp(CPoint point) override;
    void OnHighlight(BOOL on) override;
    void OnSetFocus(BOOL on) override;
    void OnEnable(BOOL enable) override;
    BOOL OnKeyTipPressed(BOOL menu) override;
    void OnPopupDialogText(LPCTSTR text) override { SetEditText(text); }
    void CopyFrom(const CZynBaseRibbonElement& other) override;
    BOOL SetAccData(CWnd* parent, CZynAccessibilityData& data) override;

protected:
    CSize CalcSize(CDC* dc, BOOL withLabel);
    int GetBoxWidth() const;
    int GetGapAfter() const { return m_pParentGroup && !IsQATCopy() ? Scale(4) : 0; } // boxes of a group stand apart
    virtual int GetDropButtonWidth() { return 0; }                                    // at the right end of the box
    int GetLabelWidth(BOOL withText);
    void PlaceBox();
    CRect GetBoxRect() const; // with that button
    CRect GetTextRect();      // that of the edit's window
    CRect GetIconRect();      // of the search icon, and of the button that empties the text
    BOOL IsShownCollapsed() const { return IsCollapsed() && !m_bExpanded; }
    BOOL ShowsSearchIcon() const;

    void DrawLabel(CDC* dc);
    void DrawBoxText(CDC* dc, const CString& text, COLORREF color = NoColor);
    virtual void DrawBoxContent(CDC* dc); // where no edit is
    virtual void DrawDropButton(CDC* dc) {}

    void PlaceWindows();
    void ToggleExpanded();
    // Tells the other edits of the command, and the frame.
    void Commit(LastChange reason);
    // The user has done here: the frame gets the focus, or the popup closes. Nothing is sent any more.
    void LeaveEdit();
    // What the program or another edit has set.
    void TakeText(const CString& text);
    virtual CString GetShownText(const CString& text) const { return text; } // in the edit's window
    void ForEachTwin(const std::function<void(CZynRibbonEdit&)>& visit);     // the other edits of the command

    CString m_strEditText;
    LastChange m_nLastChange = NotChanged;
    CString m_strPrompt;
    BOOL m_bSearchMode = FALSE;
    BOOL m_bInlineCompletion = FALSE;
    BOOL m_bFixedWidth = FALSE; // given in device pixels
    BOOL m_bExpanded = FALSE;
    BOOL m_bEditing = FALSE;
    std::unique_ptr<CZynRibbonEditCtrl> m_pEdit;

private:
    friend class CZynRibbonEditClearButton;
    friend class CZynRibbonEditCtrl;
    friend class CZynRibbonEditDropDownList;
    friend class CZynRibbonEditSpinButton;

    BOOL CreateWindows();
    void ShowClearButton();
    void OnMoveInWindow(); // the mouse, in one of the element's windows

    int m_nWidth;
    int m_nRowWidth;
    int m_nMaxWidth = 0;
    int m_nTextHeight = 0; // even, so that the text can stand in the middle
    int m_nTextAlign = AlignLeft;
    int m_nTextLimit = 0;
    BOOL m_bReadOnly = FALSE;
    BOOL m_bSpinButtons = FALSE;
    int m_nSpinMin = INT_MAX;
    int m_nSpinMax = INT_MAX;
    BOOL m_bSuggestions = FALSE;
    COLORREF m_clrSuggestionText = NoColor;
    COLORREF m_clrSuggestionFill = NoColor;
    BOOL m_bKeepAccelerators = FALSE;
    std::unique_ptr<CZynRibbonEditSpinButton> m_pSpin;
    std::unique_ptr<CZynRibbonEditClearButton> m_pClear;
};
