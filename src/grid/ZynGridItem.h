#pragma once
// A cell: its value and text, how it is drawn, edited and told to screen readers. Its row owns it. Derived classes
// replace single steps.

#include <memory>

#include "core/ZynBaseAccessibleObject.h"
#include "drawing/NoColor.h"
#include "grid/ZynGridColors.h"
#include "grid/ZynGridTypes.h"

class CZynGridMergedRange;
class CZynHyperlinkText;
class CZynImageStrip;
class CZynMaskEdit;

// Something that a cell shows behind its text.
class CZynGridItemAdornment
{
public:
    virtual ~CZynGridItemAdornment() = default;
    virtual CSize GetSize(CDC* dc) = 0;
    virtual void Draw(CDC* dc, CRect rect, COLORREF textColor) = 0;

    BOOL m_bOwned = TRUE; // goes with the item
    BOOL m_bPrint = FALSE;
};

class CZynGridItem : public CZynBaseAccessibleObject
{
    DECLARE_SERIAL(CZynGridItem)

public:
    enum Flag : DWORD {
        OptionsList = 0x0001,  // a button drops the options; set for BOOL values
        BrowseButton = 0x0002, // "..."
        SpinControl = 0x0004,
        AlignTop = 0x0010,
        AlignMiddle = 0x0020,
        AlignBottom = 0x0040,
        VertAlignMask = 0x0070,
        MultiLine = 0x0200,
        WordWrap = 0x0400, // with MultiLine only
        AlignLeft = 0x1000,
        AlignCenter = 0x2000,
        AlignRight = 0x4000,
        HorzAlignMask = 0x7000 // none: as the column
    };
    enum ImageCallback : DWORD { AskImage = 1, AskSelectedImage = 2 };

    CZynGridItem();
    explicit CZynGridItem(const COleVariant& value, DWORD data = 0, LPCTSTR editMask = nullptr,
                          LPCTSTR editTemplate = nullptr, LPCTSTR validCharacters = nullptr);
    ~CZynGridItem() override;

    static BOOL IsTypedType(VARTYPE type); // what the user can write; BOOL values are chosen

    static void* operator new(size_t size);
    static void operator delete(void* item, size_t size);

    // --- Where it stands
    CZynGridRow* GetRow() const { return m_pRow; }
    CZynGridCtrl* GetGrid() const; // null outside one
    int GetColumn() const { return m_nColumn; }
    CZynGridItemID GetID() const; // by the row's index
    CRect GetRect() const;        // in client coordinates; empty while it isn't shown. Nobody keeps it
    CRect GetButtonRect() const;  // empty: no button is shown
    void Redraw();

    // --- Value and text
    const COleVariant& GetValue() const { return m_value; }
    virtual void SetValue(const COleVariant& value, BOOL redraw = TRUE); // converted to the type that the item has
    virtual CString& GetLabel(); // the text that is shown, kept until the value changes
    virtual CString FormatItem();
    virtual CString FormatText() { return FormatItem(); } // for export
    virtual CString FormatHTML();
    virtual BOOL TextToVar(const CString& text); // FALSE: it doesn't fit, and the value stays
    virtual BOOL ChangeType(VARTYPE type);
    virtual BOOL
    IsValueEqual(const COleVariant& value); // converts the item's value to that type, whatever the name says
    virtual BOOL ResetValue(BOOL redraw);
    virtual BOOL GetStringValue(CString& text);
    virtual BOOL StartsWith(TCHAR ch, const CString& text);
    virtual void CopyFrom(const CZynGridItem& source);
    virtual void Init();
    virtual void InitFlags();
    BOOL IsLabelDirty() const { return m_bLabelDirty; }
    void SetLabelDirty(BOOL dirty = TRUE) { m_bLabelDirty = dirty != FALSE; }
    void CallLabelCallback();
    DWORD GetData() const { return m_dwData; }
    void SetData(DWORD data) { m_dwData = data; }

    // --- What a host sets
    DWORD GetItemFlags() const { return m_dwFlags; }
    void SetItemFlags(DWORD set, DWORD clear = 0);
    // As SetMask of CZynMaskEdit
    void SetEditMask(LPCTSTR mask, LPCTSTR editTemplate = nullptr, LPCTSTR validCharacters = nullptr);
    void AddOption(LPCTSTR text, DWORD data = 0);
    void RemoveAllOptions();
    int GetOptionCount() const { return int(GetExtras().options.GetCount()); }
    CString GetOption(int option) const;
    DWORD GetOptionData(int option) const; // 0 for a bad index
    void SetListSize(int minWidth, int height);
    BOOL IsEnabled() const { return m_bEnabled; }
    void EnableItem(BOOL enable, BOOL redraw = TRUE);
    void AllowEdit(BOOL allow) { m_bAllowEdit = allow != FALSE; } // FALSE: keys don't reach its button
    BOOL GetAllowEdit() const { return m_bAllowEdit; } // as stored; IsAllowEdit is what clearing and pasting ask
    BOOL IsReadOnly() const { return m_bReadOnly; }
    void SetReadOnly(BOOL readOnly) { m_bReadOnly = readOnly != FALSE; }
    void SetImage(int image, int selectedImage = -1, int overlay = 0);
    int GetImage() const { return m_nImage; }
    int GetSelectedImage() const { return GetExtras().selectedImage; }
    int GetOverlayImage() const { return GetExtras().overlayImage; }
    void SetSpinRange(int minimum, int maximum);
    COLORREF GetItemBackColor() const { return m_clrBack; }
    void SetBackgroundColor(COLORREF color, BOOL redraw = TRUE);
    COLORREF GetItemTextColor() const { return m_clrText; }
    void SetTextColor(COLORREF color, BOOL redraw = TRUE);
    void SetDataBarValue(int percent);
    void SetColorScaleValue(int percent);
    void SetIconSetValue(int percent);
    void SetLinkLook(BOOL link) { m_bLink = link != FALSE; }
    BOOL HasLinkLook() const { return m_bLink; }
    void SetAdornment(CZynGridItemAdornment* adornment); // takes it
    void SetCallbacks(BOOL label, DWORD images);         // the grid supplies them: OnItemLabel, OnItemImage

    // --- Links in the text
    CZynHyperlinkText* GetHyperlinkText() const; // of merged cells: the main one's
    void EnableHyperlinks(BOOL enable, const void* options = nullptr, BOOL redraw = TRUE); // CZynHyperlinkText::Options
    void RefreshHyperlinkText();
    int HitTestLink(CPoint point) const; // -1: none
    BOOL ClickLink(int link);            // -1: the focused one; FALSE when there is none

    // --- Permissions
    virtual BOOL IsEditable(); // as far as the grid is concerned
    virtual BOOL IsAllowEdit();
    virtual BOOL CanBeEdited() { return TRUE; }
    virtual BOOL CanAccept(int row, int column) { return TRUE; } // to be made or pasted there
    virtual BOOL CanBeReplaced() { return TRUE; }
    virtual void OnPasted() {}
    virtual BOOL ShowsSelection() { return TRUE; }

    // --- Drawing
    virtual void OnDrawValue(CDC* dc, CRect rect);
    virtual COLORREF OnFillBackground(CDC* dc, CRect rect); // the text's colour; -1: that of the context
    virtual BOOL OnFillColor(CDC* dc, CRect rect);          // of the colour scale
    virtual void OnDrawDataBar(CDC* dc, CRect rect);
    virtual BOOL GetBackgroundColor(COLORREF& color, BOOL forSelection = FALSE); // of the colour scale
    virtual void OnDrawImage(CDC* dc, CRect& rect); // takes the image's room from the rectangle
    virtual int OnDrawColumnImage(CDC* dc, CRect& rect);
    virtual void OnDrawButton(CDC* dc, CRect rect);
    virtual void OnDrawBorders(CDC* dc, CRect rect);
    virtual void GetBorders(CRect& sides);     // 1: drawn
    virtual BOOL GetBorderFlags(CRect& sides); // the same, while the grid draws lines around cells
    virtual void OnPrintValue(CDC* dc, CRect rect);
    virtual void OnPrintBorders(CDC* dc, CRect rect);
    virtual BOOL CalcTextSize(CDC* dc, CRect& rect, BOOL rightOnly);
    virtual int GetAlign(); // HDF_
    virtual int MeasureAdornment(CDC* dc, CRect& textRect, BOOL printing = FALSE);
    virtual void DrawAdornment(CDC* dc, CRect rect, COLORREF textColor);
    virtual BOOL CanSpillText();
    virtual BOOL IsTextSpilled() { return GetExtras().spillLeft != 0 || GetExtras().spillRight != 0; }
    virtual int GetDataBarValue() { return GetExtras().dataBar; }
    virtual int GetColorScaleValue() { return GetExtras().colorScale; }
    virtual int GetIconSetValue() { return GetExtras().iconSet; }
    virtual void OnPosSizeChanged(CRect oldRect);
    virtual void OnColorThemeChanged() {}
    virtual void OnChangeDPI(int oldDpi, int newDpi) {}
    virtual int GetContentWidth(CDC* dc); // of a column that shows all of it; the context has the font
    virtual CString GetValueTooltip();    // empty when everything is seen
    virtual CRect GetTooltipRect();
    virtual void Select(BOOL select); // the grid's selection has changed, or the item has come into view
    BOOL IsSelected() const;
    BOOL IsValueTruncated() const { return m_bTruncated; }

    // --- Buttons
    virtual BOOL HasButton();
    virtual int GetButtonWidth(CZynGridCtrl* grid);
    virtual void AdjustButtonRect();
    virtual BOOL IsButtonAlwaysVisible() { return FALSE; }
    virtual CZynImageStrip* GetCommandImages(BOOL hot) { return nullptr; }
    virtual BOOL HasCommandButtons();
    virtual void HighlightCommandButton(CPoint point);
    virtual void ResetCommandButtonHighlight();
    virtual BOOL HitTestCheckBox(CPoint point) { return FALSE; }

    // --- Mouse and keyboard
    virtual BOOL OnClickValue(CPoint point); // of the button
    virtual void OnClickButton(CPoint point);
    virtual void OpenList(); // by keyboard, of the editor that has just opened
    virtual BOOL OnDblClk(CPoint point);
    virtual BOOL OnRightClick(CPoint point, BOOL selChanged) { return FALSE; }
    virtual BOOL RelayMouseMessage(UINT message, CPoint point);
    virtual void OnClickCommandButton(int index);
    virtual void OnClickLink(int link, const CString& text, const CString& target);
    virtual BOOL OnSetCursor();
    CZynGridItem* HitTest(CPoint point, int* area);

    // --- Editing in place
    virtual BOOL OnEdit(LPPOINT point);
    virtual void CalcEditRects(CRect& editRect, CRect& spinRect);
    virtual CWnd* CreateInPlaceEdit(CRect rect, BOOL& setText);
    virtual CEdit* NewInPlaceEdit();
    virtual CComboBox* CreateCombo(CWnd* grid, CRect rect);
    virtual int AddComboItem(int index, LPCTSTR text, DWORD data);
    virtual CSpinButtonCtrl* CreateSpinControl(CRect rect);
    virtual void AdjustInPlaceEditRect(CRect& rect);
    virtual void ShowInPlaceEdit();
    virtual void OnSetEditFocus(BOOL redraw) {}
    virtual void SetInPlaceEditFont();
    virtual void SetInPlaceComboFont();
    virtual void DestroyInPlaceEdit();
    virtual void NotifyBeginEdit();
    virtual void NotifyEndEdit();
    virtual BOOL OnUpdateValue(); // takes what was typed; FALSE: it is refused
    virtual BOOL OnEndEdit();     // the editor closes
    virtual void OnItemChanged();
    virtual BOOL OnUpdateInPlaceText(UINT ch); // typed on the item: the first one of an editor that has just opened
    virtual BOOL OnEditKey(UINT key) { return FALSE; }
    virtual void OnSelectComboText();
    virtual void OnCloseCombo();
    virtual int GetSelectedOption();
    virtual BOOL HasOptionsList();
    virtual BOOL IsComboDroppedDown();
    virtual HBRUSH GetEditBrush(CDC* dc);
    virtual BOOL OnKillFocus(CWnd* newFocus) { return TRUE; } // TRUE: editing ends
    virtual BOOL OnEditKillFocus() { return TRUE; }
    BOOL IsEditing() const { return m_bEditing; }
    CWnd* GetInPlaceWnd() const { return GetExtras().wndEdit; } // EM_SETSEL there selects the text
    CWnd* GetInPlaceCombo() const { return GetExtras().wndCombo; }
    CWnd* GetInPlaceSpin() const { return GetExtras().wndSpin; }

    // --- Merged cells
    virtual void SetMerged(CZynGridMergedRange* range);
    virtual CZynGridMergedRange* GetMerged(); // null while sorting or grouping has parted it
    virtual CRect GetMergedCellsRect();
    virtual BOOL GetMergedCellRange(CZynGridRange& range);
    virtual CZynGridItem* GetMergedMainItem(); // null when it isn't merged
    virtual void RedrawMerged();

    // --- Archive
    void Serialize(CArchive& archive) override;
    virtual void ReadFromArchive(CArchive& archive, BOOL skip);
    virtual void WriteToArchive(CArchive& archive);

    // --- Screen readers
    HRESULT get_accParent(IDispatch** parent) override;
    LONG GetAccChildCount() override;
    HRESULT accLocation(LONG* left, LONG* top, LONG* width, LONG* height, VARIANT child) override;
    HRESULT accHitTest(LONG x, LONG y, VARIANT* child) override;
    CWnd* GetParentWnd() const override;
    BOOL SetAccData(CWnd* parent, CZynAccessibilityData& data) override;
    BOOL OnSetAccData(LONG child) override;

protected:
    friend class CZynGridCtrl;
    friend class CZynGridRow; // places its items

    // What few cells have; made when it is first set. A grid may hold a million cells.
    struct Extras {
        Extras();
        ~Extras();
        CString editMask;
        CString editTemplate;
        CString validCharacters;
        CStringList options;
        CList<DWORD, DWORD> optionData;
        int listMinWidth = 50;
        int listHeight = 400;
        int spinMin = 0;
        int spinMax = 0;
        int selectedImage = -1;
        int overlayImage = 0;
        int dataBar = -1;
        int colorScale = -1;
        int iconSet = -1;
        BOOL labelCallback = FALSE;
        DWORD imageCallbacks = 0;
        std::unique_ptr<CZynHyperlinkText> hyperlinkText;
        CZynGridItemAdornment* adornment = nullptr;
        CBrush editBrush;        // of the background, for the editor
        CWnd* wndEdit = nullptr; // these three while editing
        CWnd* wndCombo = nullptr;
        CWnd* wndSpin = nullptr;
        int hotCommandButton = -1;
        int adornmentEnd = 0;
        // Where the text ends in empty neighbours; 0: in its own cell, -1: covered by another one's
        int spillRight = 0;
        int spillLeft = 0;
    };
    const Extras& GetExtras() const { return m_pExtras ? *m_pExtras : NoExtras(); }
    Extras& MakeExtras();
    BOOL IsCurrent();
    BOOL CanType();
    void OpenCombo(const CRect& editRect);
    void PickOption(TCHAR ch);
    CRect GetShownRect();
    int GetShownImage();
    int GetImageRoom();
    int GetCommandButtonAt(CPoint point); // -1: none
    void DrawCommandButtons(CDC* dc, CRect rect);
    static const Extras& NoExtras();

    COleVariant m_value;
    CString m_strLabel;
    CZynGridRow* m_pRow = nullptr;
    std::unique_ptr<Extras> m_pExtras;
    CZynGridMergedRange* m_pMerged = nullptr; // counted
    int m_nColumn = -1;
    DWORD m_dwData = 0;
    DWORD m_dwFlags = AlignMiddle;
    COLORREF m_clrBack = NoColor;
    COLORREF m_clrText = NoColor;
    int m_nImage = -1;

    // As the row placed it last; everybody else asks GetRect.
    CRect m_rect = CRect(0, 0, 0, 0);
    CRect m_rectButton = CRect(0, 0, 0, 0);

    // Of the last drawing
    DWORD m_dwHighlight = 0; // what a filter found: the length, then the start as the lower word
    int m_nTextStart = 0;

    bool m_bLabelDirty = false;
    bool m_bEditing = false;
    bool m_bLeftShift = false; // the ground begins one pixel further left
    bool m_bButtonPressed = false;
    bool m_bSelected = false;
    bool m_bLink = false;
    bool m_bEnabled = true;
    bool m_bAllowEdit = true;
    bool m_bReadOnly = false;
    bool m_bTruncated = false; // when it was last drawn
};
