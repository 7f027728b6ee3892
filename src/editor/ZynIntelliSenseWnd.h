#pragma once
// The list that opens at the caret: words that complete what is being typed, or symbols to choose from.

#include "controls/ZynNcScrollBars.h"

class CZynEditCtrl;

class CZynIntelliSenseEntry : public CObject
{
public:
    CZynIntelliSenseEntry() = default;
    explicit CZynIntelliSenseEntry(LPCTSTR name, int image = -1) : m_strName(name), m_nImage(image) {}

    CString m_strName;
    CString m_strText; // of a symbol: the sequence that it stands for
    int m_nImage = -1;
    char16_t m_ch = 0; // of a symbol: the character that stands for it
};

class CZynBaseIntelliSenseLB : public CListBox
{
    DECLARE_DYNCREATE(CZynBaseIntelliSenseLB)

public:
    CZynBaseIntelliSenseLB() = default;

    void AddEntries(CObList& entries); // takes them over
    CZynIntelliSenseEntry* GetEntry(int index) const;
    virtual CSize GetMaxItemSize() const; // the width of the widest, the height of each
    virtual CSize GetImageSize() const;
    virtual CSize GetTextSize(const CZynIntelliSenseEntry* entry) const;
    virtual void SyncSelection() {} // with what stands in the text
    virtual void InsertSelection() {}

    CZynEditCtrl* m_pEditCtrl = nullptr;
    CFont* m_pFont = nullptr;        // the window's
    CImageList* m_pImages = nullptr; // the host's
    BOOL m_bCloseOnCtrl = TRUE;      // with a key
    BOOL m_bCloseOnShift = TRUE;
    BOOL m_bCloseOnAlt = TRUE;

protected:
    LRESULT WindowProc(UINT message, WPARAM wParam, LPARAM lParam) override;
    void DrawItem(LPDRAWITEMSTRUCT drawItemStruct) override;
    void MeasureItem(LPMEASUREITEMSTRUCT measureItemStruct) override;
    BOOL PreTranslateMessage(MSG* msg) override;
    virtual BOOL Sorts() const { return TRUE; }
    virtual BOOL OnKey(UINT character) { return FALSE; } // FALSE: it moves in the list
    void Accept();                                       // inserts and closes; with nothing selected the first one
    void Close();
    BOOL PassToEditor(UINT message, UINT character); // FALSE: the host, told of the change, has closed it

    afx_msg void OnDestroy();
    afx_msg void OnKeyDown(UINT character, UINT repCnt, UINT flags);
    afx_msg void OnSysKeyDown(UINT character, UINT repCnt, UINT flags);
    afx_msg void OnDoubleClicked();
    afx_msg void OnFocusLost();
    DECLARE_MESSAGE_MAP()

private:
    class ScrollBars : public CZynNcScrollBars
    {
    public:
        explicit ScrollBars(CZynBaseIntelliSenseLB& list) : CZynNcScrollBars(&list), m_list(list) {}
        LRESULT OwnerWindowProc(UINT message, WPARAM wParam, LPARAM lParam) override
        {
            return m_list.CListBox::WindowProc(message, wParam, lParam);
        }

    private:
        CZynBaseIntelliSenseLB& m_list;
    };

    ScrollBars m_scrollBars{*this};
};

class CZynIntelliSenseLB : public CZynBaseIntelliSenseLB
{
    DECLARE_DYNCREATE(CZynIntelliSenseLB)

public:
    void SyncSelection() override;
    void InsertSelection() override;

protected:
    BOOL OnKey(UINT character) override;
    BOOL HasLeftWord() const;

    afx_msg int OnCreate(LPCREATESTRUCT createStruct);
    afx_msg void OnChar(UINT character, UINT repCnt, UINT flags);
    DECLARE_MESSAGE_MAP()

private:
    int GetWordEnd() const;
    void SkipOpeningCharacter();

    int m_nStart = 0; // of the word that is being completed
    int m_nLine = 0;
    BOOL m_bCaretInside = FALSE; // of what was inserted
};

class CZynSymImagesLB : public CZynBaseIntelliSenseLB
{
    DECLARE_DYNCREATE(CZynSymImagesLB)

public:
    void InsertSelection() override;

protected:
    BOOL Sorts() const override { return FALSE; }
    BOOL OnKey(UINT character) override;

    afx_msg void OnChar(UINT character, UINT repCnt, UINT flags);
    DECLARE_MESSAGE_MAP()
};

// Deletes itself when it closes.
class CZynIntelliSenseWnd : public CMiniFrameWnd
{
    DECLARE_DYNCREATE(CZynIntelliSenseWnd)

public:
    // Takes the entries over. The point is the caret's, on the screen; the list opens below it.
    virtual BOOL Create(CObList& entries, DWORD style, int x, int y, CZynEditCtrl* editCtrl, CImageList* images,
                        CFont* font, CRuntimeClass* listClass = nullptr);
    CZynBaseIntelliSenseLB* GetList() const { return m_pList; }

protected:
    CZynIntelliSenseWnd() = default;
    ~CZynIntelliSenseWnd() override;

    void Place(int x, int y);
    void PostNcDestroy() override;
    afx_msg void OnClose();
    afx_msg void OnSetFocus(CWnd* oldWnd);
    afx_msg LRESULT OnNcHitTest(CPoint point);
    afx_msg void OnNcCalcSize(BOOL calcValidRects, NCCALCSIZE_PARAMS* lpncsp);
    afx_msg void OnNcPaint();
    DECLARE_MESSAGE_MAP()

private:
    friend class CZynEditCtrl;

    CZynEditCtrl* m_pEditCtrl = nullptr;
    CZynBaseIntelliSenseLB* m_pList = nullptr;
    CFont m_font;
};
