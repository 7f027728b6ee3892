#pragma once
// A pocket calculator: in a popup below the edit that gets its results, or as a control of its own (Tab: WS_TABSTOP).

#include <memory>

#include "menus/ZynPopupMenuBar.h"

class CZynCalculator;
class CZynEdit;

// Who opened the calculator and gets what it finds.
class CZynCalculatorOwner
{
public:
    virtual ~CZynCalculatorOwner() = default;
    virtual void TakeResult(const CString& result) = 0;
    virtual void OnUserCommand(CZynCalculator* calculator, UINT command) {}
    virtual void OnClosed() {} // the popup is gone
};

class CCalculatorButton : public CZynToolbarButton
{
    DECLARE_SERIAL(CCalculatorButton)

public:
    void CopyFrom(const CZynToolbarButton& other) override;
    void OnDraw(CDC* dc, const CRect& rect, CZynImageStrip* images, BOOL horz = TRUE, BOOL customize = FALSE,
                BOOL highlight = FALSE, BOOL border = TRUE, BOOL grayDisabled = TRUE) override;
    BOOL FillAccessibilityData(CWnd* window, CZynAccessibilityData& data) override;
    BOOL Matches(UINT key, BOOL virtualKey, BOOL ctrl) const;

    enum KeyKind : UINT { FirstIsVirtual = 1, SecondIsVirtual = 2 }; // the others are characters

    int m_nDigit = -1;
    UINT m_nCommand = 0;
    UINT m_nKey1 = 0;
    UINT m_nKey2 = 0;
    UINT m_nKeyKinds = 0;
    BOOL m_bCtrl = FALSE; // its keys count together with Ctrl only
    BOOL m_bUserCommand = FALSE;
    CString m_strFace; // what stands on the key; its text is the name
    CZynCalculator* m_pCalculator = nullptr;
};

class CCalculatorDisplay : public CZynToolbarButton
{
    DECLARE_SERIAL(CCalculatorDisplay)

public:
    void CopyFrom(const CZynToolbarButton& other) override;
    void OnDraw(CDC* dc, const CRect& rect, CZynImageStrip* images, BOOL horz = TRUE, BOOL customize = FALSE,
                BOOL highlight = FALSE, BOOL border = TRUE, BOOL grayDisabled = TRUE) override;
    BOOL FillAccessibilityData(CWnd* window, CZynAccessibilityData& data) override;

    BOOL m_bMemory = FALSE; // something is in the memory
    CZynCalculator* m_pCalculator = nullptr;
};

class CZynCalculator : public CZynPopupMenuBar
{
    DECLARE_SERIAL(CZynCalculator)

public:
    enum Command : UINT {
        Digit,
        ClearEntry,
        Clear,
        MemoryClear,
        MemoryRecall,
        MemoryAdd,
        Add,
        Subtract,
        Multiply,
        Divide,
        ChangeSign,
        Point,
        SquareRoot,
        Percent,
        Equals,
        Reciprocal,
        Backspace,
        Sine = 50, // from here on, keys that an application asks for
        Cosine,
        Tangent,
        Square,
        Cube,
        Exponential,
        PowerOfTen,
        NaturalLogarithm,
        Logarithm,
        Pi,
        FirstUserCommand = 100,
    };

    CZynCalculator(double value = 0, UINT commandId = 0);
    CZynCalculator(double value, UINT commandId, CZynEdit* edit); // whose window exists
    CZynCalculator(double value, UINT commandId, std::unique_ptr<CZynCalculatorOwner> owner);
    ~CZynCalculator() override;

    using CZynPopupMenuBar::Create;
    virtual BOOL Create(CWnd* parent, const RECT& rect, UINT id); // as a control

    virtual void OnUserCommand(UINT command) {} // of a calculator without owner
    virtual BOOL OnDrawButton(CDC* dc, CRect rect, CCalculatorButton* button, int state, UINT command);
    virtual BOOL OnDrawDisplay(CDC* dc, CRect rect, const CString& text, BOOL memory);
    virtual void Rebuild();
    virtual void AddDigit(int digit);
    virtual BOOL ProcessKey(UINT key, BOOL virtualKey); // TRUE: a key of the calculator

    void SetValue(double value);
    double GetValue() const { return m_dValue; }
    const CString& GetDisplay() const { return m_strDisplay; } // without the error text
    CString GetShownText() const { return m_bError ? CString(u"Error") : m_strDisplay; }
    BOOL HasMemory() const { return m_dMemory != 0; }
    void SetUserCommands(const CStringList& labels); // their commands count from FirstUserCommand
    void SetExtendedCommands(const CList<UINT, UINT>& commands);
    // Their names in stored texts, such as "Sin"; letter case doesn't count. 0 and "": there is none.
    static UINT GetExtCommandByName(const CString& name);
    static CString GetExtCommandName(UINT command);
    void SetFormat(LPCTSTR format); // of printf, with one conversion of a double; any other counts as "%lf"
    void CopyStateFrom(const CZynCalculator& other);
    static double ParseValue(CString text); // with a point or a comma, whatever the language

    BOOL PressKey(UINT command, int digit = -1); // FALSE: an error lets it wait
    BOOL TranslateKey(MSG* msg);                 // of the window that has the focus while this popup is open

    CSize GetPopupBarSize(BOOL vertical) override;
    CSize CalcLayout(DWORD, int) override { return GetPopupBarSize(FALSE); }
    void LayoutButtons() override;
    void DoPaint(CDC* dc) override;
    void Serialize(CArchive& archive) override;
    BOOL PreTranslateMessage(MSG* msg) override;
    BOOL OnButtonClicked(CZynToolbarButton* button) override;
    void ShowCommandMessageString(UINT id) override;
    void OnUpdateCmdUI(CFrameWnd*, BOOL) override {} // its keys are no commands of the application
    void OnFillBackground(CDC*) override {}
    BOOL HasImageGutter() const override { return FALSE; }
    int HitTest(CPoint point) const override;
    INT_PTR OnToolHitTest(CPoint, TOOLINFO*) const override { return -1; }

    HRESULT get_accName(VARIANT child, BSTR* name) override;
    HRESULT get_accValue(VARIANT child, BSTR* value) override;
    HRESULT get_accState(VARIANT child, VARIANT* state) override;
    HRESULT get_accHelp(VARIANT child, BSTR* help) override;

    BOOL m_bShowFocus = FALSE;
    BOOL m_bBorder = FALSE;

protected:
    afx_msg int OnCreate(LPCREATESTRUCT createStruct);
    afx_msg void OnDestroy();
    afx_msg void OnSize(UINT type, int cx, int cy);
    afx_msg void OnTimer(UINT_PTR idEvent);
    afx_msg void OnSetFocus(CWnd* oldWnd);
    afx_msg void OnKillFocus(CWnd* newWnd);
    afx_msg void OnLButtonDown(UINT flags, CPoint point);
    afx_msg void OnLButtonUp(UINT flags, CPoint point);
    afx_msg void OnLButtonDblClk(UINT flags, CPoint point) { OnLButtonDown(flags, point); }
    afx_msg void OnCancelMode();
    afx_msg UINT OnGetDlgCode() { return DLGC_WANTCHARS; }
    afx_msg LRESULT OnChangeVisualManager(WPARAM, LPARAM);
    afx_msg LRESULT OnRoundedCornersAllowed(WPARAM, LPARAM) { return TRUE; }
    DECLARE_MESSAGE_MAP()

private:
    enum Timer : UINT_PTR { TimerPressed = 2100 };

    CString Format(double value) const;
    void ShowValue();
    void RedrawDisplay();
    void ApplyPending();
    void SetError();
    void TakeOperand(double value); // what a key has made of the value
    void PressEquals();
    void RunUserCommand(UINT command);
    void ShowPressed(int index); // -1: none
    void OnKeysChanged();

    double m_dValue = 0;
    double m_dOperand = 0; // the first of the pending operation; after "=" the second of the last one
    double m_dMemory = 0;
    CString m_strDisplay = u"0";
    UINT m_nPending = 0;
    BOOL m_bNewNumber = TRUE;   // the next digit starts one
    BOOL m_bHasOperand = FALSE; // there is a value since the last operation
    BOOL m_bAfterEquals = FALSE;
    BOOL m_bError = FALSE;

    UINT m_nCommandId;
    std::unique_ptr<CZynCalculatorOwner> m_pOwner;
    BOOL m_bKeepOpen = FALSE;
    CStringList m_lstUserCommands;
    CList<UINT, UINT> m_lstExtendedCommands;
    CString m_strPrefix, m_strSuffix; // of the format
    char m_szConversion[16] = "%lf";

    int m_nRows = 5;
    int m_nPressedKey = -1;
    BOOL m_bMousePressed = FALSE;
};
