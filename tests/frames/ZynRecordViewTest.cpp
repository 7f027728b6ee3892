/*
 * Checks that a record view enables its move commands by the record state it is given, and hands
 * each command to OnMove with its id. The local view reports a fixed state and remembers the last
 * move, so the loop can test both for every id.
 */
#include "frames/ZynRecordView.h"

#include <gtest/gtest.h>

TEST(ZynRecordViewTest, MovesInFourWaysAsFarAsThereAreRecords)
{
    class View : public CZynRecordView
    {
    public:
        View() : CZynRecordView(UINT(1)) {}
        BOOL OnMove(UINT id) override
        {
            m_moved = id;
            return TRUE;
        }
        BOOL GetRecordState(RecordState& state) override
        {
            state = {TRUE, TRUE, TRUE, FALSE, FALSE}; // the first of several
            return TRUE;
        }
        UINT m_moved = 0;
    } view;
    class Item : public CCmdUI
    {
    public:
        void Enable(BOOL on) override { m_on = on; }
        // Neither TRUE nor FALSE at first, so an update that doesn't call Enable fails whatever is
        // expected.
        BOOL m_on = -1;
    };
    for (const auto& [id, canMove] : {std::pair(ID_RECORD_FIRST, FALSE), std::pair(ID_RECORD_PREV, FALSE),
                                      std::pair(ID_RECORD_NEXT, TRUE), std::pair(ID_RECORD_LAST, TRUE)}) {
        Item item;
        item.m_nID = UINT(id);
        view.OnCmdMsg(UINT(id), CN_UPDATE_COMMAND_UI, &item, nullptr);
        EXPECT_EQ(item.m_on, canMove) << id;
        // Sent for the disabled ids too: the test expects OnMove to be reached all the same.
        view.OnCmdMsg(UINT(id), CN_COMMAND, nullptr, nullptr);
        EXPECT_EQ(view.m_moved, UINT(id));
    }
}
