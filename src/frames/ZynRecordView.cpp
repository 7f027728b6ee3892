/*
 * Turns the record commands into OnMove calls and greys those that lead nowhere, by the state that
 * GetRecordState supplies or else by two flags.
 */
#include "frames/ZynRecordView.h"

IMPLEMENT_DYNAMIC(CZynRecordView, CZynFormView)
IMPLEMENT_DYNAMIC(CZynOleDBRecordView, CZynRecordView)

BEGIN_MESSAGE_MAP(CZynRecordView, CZynFormView)
ON_COMMAND_EX_RANGE(ID_RECORD_FIRST, ID_RECORD_PREV, &CZynRecordView::OnRecordCommand)
ON_UPDATE_COMMAND_UI_RANGE(ID_RECORD_FIRST, ID_RECORD_PREV, &CZynRecordView::OnUpdateRecordCommand)
END_MESSAGE_MAP()

BOOL CZynRecordView::OnRecordCommand(UINT id)
{
    return OnMove(id);
}

void CZynRecordView::OnUpdateRecordCommand(CCmdUI* cmdUI)
{
    // First and Previous stop at the first record; the other ids of the range, Last and Next, stop
    // at the last.
    BOOL backwards = cmdUI->m_nID == ID_RECORD_FIRST || cmdUI->m_nID == ID_RECORD_PREV;
    RecordState state;
    if (!GetRecordState(state))
        cmdUI->Enable(backwards ? !m_bOnFirst : !m_bOnLast);
    else
        cmdUI->Enable(state.m_bOpen && state.m_bCanScroll && !state.m_bEmpty &&
                      !(backwards ? state.m_bAtFirst : state.m_bAtLast));
}
