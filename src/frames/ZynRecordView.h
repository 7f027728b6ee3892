#pragma once
// A form that shows one record of a set and moves through it.

#include "frames/ZynFormView.h"

class CZynRecordView : public CZynFormView
{
    DECLARE_DYNAMIC(CZynRecordView)

public:
    // What the view must know of its records.
    struct RecordState {
        BOOL m_bOpen = FALSE;
        BOOL m_bCanScroll = FALSE;
        BOOL m_bAtFirst = TRUE; // or before it
        BOOL m_bAtLast = TRUE;  // or behind it
        BOOL m_bEmpty = TRUE;
    };

    BOOL IsOnFirstRecord() const { return m_bOnFirst; }
    BOOL IsOnLastRecord() const { return m_bOnLast; }

protected:
    using CZynFormView::CZynFormView;

    virtual BOOL OnMove(UINT idMoveCommand) { return FALSE; } // ID_RECORD_FIRST and its like
    // FALSE: the view goes by its two flags alone.
    virtual BOOL GetRecordState(RecordState& state) { return FALSE; }

    afx_msg BOOL OnRecordCommand(UINT id);
    afx_msg void OnUpdateRecordCommand(CCmdUI* cmdUI);
    DECLARE_MESSAGE_MAP()

    BOOL m_bOnFirst = FALSE;
    BOOL m_bOnLast = FALSE;
};

// The same over a data source that is asked for its state.
class CZynOleDBRecordView : public CZynRecordView
{
    DECLARE_DYNAMIC(CZynOleDBRecordView)

protected:
    using CZynRecordView::CZynRecordView;
};
