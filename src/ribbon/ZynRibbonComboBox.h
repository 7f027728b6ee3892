#pragma once
// An edit with a list below it, or with a calculator. Without an edit box the user can only choose. All combo boxes of
// a command show one choice.

#include <vector>

#include "drawing/ZynImageStrip.h"
#include "ribbon/ZynRibbonEdit.h"

class CZynCalculator;
class CZynToolbarMenuButton;

class CZynRibbonComboBox : public CZynRibbonEdit
{
    DECLARE_DYNCREATE(CZynRibbonComboBox)

public:
    enum SortOrder { Unsorted, Ascending, Descending };
    enum SelectionBar { PlainBar, ThemedBar, DefaultBar };

    explicit CZynRibbonComboBox(UINT id = 0, BOOL hasEditBox = FALSE, int width = -1, LPCTSTR text = nullptr,
                                int smallImage = -1, int sortOrder = Unsorted, int simplifiedType = SimplifiedImage,
                                BOOL hideInFullMode = FALSE);

    // --- Items. Where row is TRUE, the index counts separators, too.
    // How many there were before, wherever the new one has its place. A text that is there already isn't added again,
    // unless duplicates are allowed.
    virtual int AddItem(LPCTSTR text, DWORD_PTR data = 0);
    virtual int InsertItem(int index, LPCTSTR text, DWORD_PTR data = 0);
    // Before an item. -1: the box is sorted.
    virtual int AddSeparator() { return AddLabeledSeparator(u""); }
    virtual int InsertSeparator(int index) { return InsertLabeledSeparator(index, u""); }
    virtual int AddLabeledSeparator(LPCTSTR label) { return InsertLabeledSeparator(GetCount(), label); }
    virtual int InsertLabeledSeparator(int index, LPCTSTR label);
    BOOL DeleteItem(int index, BOOL row = FALSE);
    void RemoveAllItems();
    int GetCount() const { return int(GetItems().size()); }
    int FindItem(LPCTSTR text, BOOL translated = FALSE) const; // whatever its case; -1: none
    LPCTSTR GetItem(int index = -1, BOOL row = FALSE) const;   // -1: the selected one; null where there is none
    DWORD_PTR GetItemData(int index = -1, BOOL row = FALSE) const;

    int GetCurSel() const { return ToItem(-1, FALSE); }
    BOOL SelectItemByIndex(int index, BOOL row = FALSE); // by the program: sends nothing
    virtual void SelectItem(int index);                  // by the user

    // --- Options
    void EnableCalculator(BOOL enable, const CStringList* texts = nullptr, const CZynCommandIdList* commands = nullptr,
                          LPCTSTR format = nullptr);
    void EnableInlineCompletion(BOOL enable) { m_bInlineCompletion = enable && HasEditBox(); }
    void AllowDuplicates(BOOL allow) { m_bDuplicates = allow; }
    void SetDropDownHeight(int devicePixels) { m_nDropDownHeight = devicePixels; }
    void SetResizableDropDown(BOOL on) { m_bResizable = on; }
    void SetSelectionBarStyle(int style) { m_nSelectionBar = style; }

    // --- For derived boxes
    virtual void OnCalculatorCommand(CZynCalculator* calculator, UINT command) {}
    virtual int CompareItems(LPCTSTR a, LPCTSTR b) const;
    virtual BOOL TranslatesItems() const { return m_bReplaceShortcutText; }
    virtual BOOL OnDrawDropListItem(CDC* dc, int index, CZynToolbarMenuButton* item, BOOL highlighted) { return FALSE; }
    virtual CSize OnMeasureDropListItem(CDC* dc, int index, CSize size) { return size; }

    // --- As an edit and an element
    BOOL HasEditBox() const override { return m_bEditBox; }
    void DropDown() override;
    BOOL OnEditChange() override;
    int FindAutoCompleteItem(const CString& typed, CString& result) override;
    BOOL HasMenu() const override { return TRUE; }
    BOOL HasEditableText() const override { return m_nPopupDialog == 0; }
    BOOL ShowPopupMenu() override;
    void TakeItems(const CZynBaseRibbonElement& source) override;
    COleVariant GetValueAsVariant(VARTYPE type) override;
    BOOL OnMouseButtonDown(CPoint point) override;
    BOOL OnMouseButtonUp(CPoint) override { return FALSE; }
    void UpdateShortcutText() override;
    void OnChangeDPI(UINT oldDpi, UINT newDpi) override;
    void CopyFrom(const CZynBaseRibbonElement& other) override;
    BOOL SetAccData(CWnd* parent, CZynAccessibilityData& data) override;

protected:
    struct Item {
        CString text;
        DWORD_PTR data;
    };

    // Some boxes know their items only when somebody asks for them.
    virtual void LookUpItems() {}
    const std::vector<Item>& GetItems() const
    {
        const_cast<CZynRibbonComboBox*>(this)->LookUpItems();
        return m_items;
    }

    int GetDropButtonWidth() override;
    void DrawBoxContent(CDC* dc) override;
    void DrawDropButton(CDC* dc) override;
    CString GetShownText(const CString& text) const override;
    CString Translated(const CString& item) const;
    void SetEditBox(BOOL on) { m_bEditBox = on; }

    std::vector<Item> m_items;

private:
    friend class CZynRibbonComboList;
    friend class CZynRibbonCalculatorOwner;

    struct Separator {
        int index; // of the item behind it
        CString label;
    };

    int RowToItem(int row) const;
    int ToItem(int index, BOOL row) const;
    void InsertAt(int index, LPCTSTR text, DWORD_PTR data);
    BOOL CanAdd(LPCTSTR text) const { return m_bDuplicates || FindItem(text) < 0; }
    void ShowSelection(int index);
    BOOL UsesThemedBar() const;
    void ShowList();
    void ShowCalculator();

    std::vector<Separator> m_separators;
    int m_nSelection = -1;
    BOOL m_bEditBox;
    int m_nSortOrder;
    BOOL m_bDuplicates = FALSE;
    int m_nDropDownHeight;
    BOOL m_bResizable = TRUE;
    int m_nSelectionBar = DefaultBar;

    BOOL m_bCalculator = FALSE;
    CStringList m_calculatorTexts;
    CZynCommandIdList m_calculatorCommands;
    CString m_strCalculatorFormat;
    CZynImageStrip m_buttonImages; // with the calculator's
};
