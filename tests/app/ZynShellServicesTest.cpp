/*
 * Tests the shell services on item lists, file names and paths, and the user tools manager on
 * commands, order and storage. The path tests work on the real file system and need /usr/share and
 * /usr/lib. The fixture supplies the app whose registry key the tools are saved under.
 */
#include "app/ZynShellServices.h"

#include "app/ZynUserToolsManager.h"
#include "support/Program.h"

using ZynShellServicesTest = Program;

TEST_F(ZynShellServicesTest, ItemListsAreTakenApartAndJoined)
{
    CZynShellServices services;
    LPITEMIDLIST list = nullptr;
    ASSERT_EQ(services.ItemFromPath(u"/usr/share", &list), S_OK);
    // Takes over the list, which is then freed at the end of the test. The plain parent pointer is
    // freed by hand before it is used again.
    CZynItemPtr whole(list);
    EXPECT_EQ(services.GetItemCount(list), 3u); // the computer, usr, share
    CZynItemPtr last(services.CopyItem(list, TRUE));
    // An item's cb includes its own size field. The two further bytes are the zero that ends the
    // list.
    EXPECT_EQ(services.GetItemSize(last.get()), last->mkid.cb + 2u);
    LPITEMIDLIST parent = nullptr;
    // The result is the number of items left in the parent: the computer and usr.
    EXPECT_EQ(services.GetParentItem(list, &parent), 2);
    CZynItemPtr joined(services.ConcatenateItem(parent, last.get()));
    EXPECT_TRUE(services.IsEqual(joined.get(), list));
    EXPECT_EQ(services.GetItemPath(parent), u"/usr");
    services.FreeItem(parent);
    // A list of one item has an empty parent, which is still allocated and must be freed.
    EXPECT_EQ(services.GetParentItem(last.get(), &parent), 0);
    EXPECT_EQ(services.GetItemCount(parent), 0u);
    services.FreeItem(parent);
    EXPECT_EQ(services.GetItemSize(nullptr), 0u);
    EXPECT_EQ(services.ItemFromPath(CString(u'x', 4096), &parent), S_FALSE);
}

TEST_F(ZynShellServicesTest, NamesMustWorkOnEverySystem)
{
    // Device names are refused in either case, as are separators, control characters, an empty
    // name and "..".
    for (LPCTSTR name : {u"COM1", u"com1", u"nul", u"a/b", u"a:b", u"a\tb", u"", u".."})
        EXPECT_FALSE(CZynShellServices::IsValidFileName(name))
            << std::string(name, name + std::char_traits<char16_t>::length(name));
    // COM10 and Nulla merely begin like device names.
    for (LPCTSTR name : {u"COM10", u"a.txt", u".config", u"Nulla"})
        EXPECT_TRUE(CZynShellServices::IsValidFileName(name))
            << std::string(name, name + std::char_traits<char16_t>::length(name));
    EXPECT_TRUE(CZynShellServices::IsSamePath(u"/usr/share/", u"/usr/lib/../share"));
    CString path = u"../share";
    EXPECT_TRUE(CZynShellServices::ResolvePath(path, u"/usr/lib", TRUE));
    EXPECT_EQ(path, u"/usr/share");
    path = u"nothing-like-this";
    EXPECT_FALSE(CZynShellServices::ResolvePath(path, u"/usr", TRUE));
}

TEST_F(ZynShellServicesTest, ToolsGetTheirCommandsAndComeBack)
{
    app.SetRegistryKey(u"Test");
    // Commands 101 to 103 leave room for three tools, so the fourth gets null.
    CZynUserToolsManager tools(100, 101, 103);
    CZynUserTool *first = tools.CreateNewTool(), *second = tools.CreateNewTool(), *third = tools.CreateNewTool();
    EXPECT_FALSE(tools.CreateNewTool());
    EXPECT_TRUE(tools.RemoveTool(second));
    // Removing the second tool freed 102, the one command left to give out.
    second = tools.CreateNewTool();
    EXPECT_EQ(second->m_uiCmdId, 102u);
    // The first tool is already at the head of the list.
    EXPECT_FALSE(tools.MoveToolUp(first));
    EXPECT_TRUE(tools.MoveToolUp(second));
    EXPECT_TRUE(tools.MoveToolDown(first));
    EXPECT_FALSE(tools.FindTool(104));
    third->m_strLabel = u"&Read me";
    third->m_strArguments = u"\"a b\"";
    third->SetCommand(u"sh");
    // The order is kept as commands, since loading makes new tool objects and the old pointers
    // can't be compared.
    std::vector<UINT> order;
    for (POSITION pos = tools.GetUserTools().GetHeadPosition(); pos;)
        order.push_back(static_cast<CZynUserTool*>(tools.GetUserTools().GetNext(pos))->m_uiCmdId);
    ASSERT_TRUE(tools.SaveState());
    // Empties the list, so that the tools read next come from the store.
    tools.SetUserTools(CObList());
    ASSERT_TRUE(tools.LoadState());
    std::vector<UINT> read;
    for (POSITION pos = tools.GetUserTools().GetHeadPosition(); pos;)
        read.push_back(static_cast<CZynUserTool*>(tools.GetUserTools().GetNext(pos))->m_uiCmdId);
    EXPECT_EQ(read, order);
    CZynUserTool* tool = tools.FindTool(103);
    ASSERT_TRUE(tool);
    EXPECT_EQ(tool->m_strLabel, u"&Read me");
    EXPECT_EQ(tool->GetCommand(), u"sh");
    EXPECT_FALSE(tools.InvokeTool(101)); // it has no command
}
