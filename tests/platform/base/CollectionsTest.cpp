/*
 * Arrays, lists, maps and the records of runtime classes go through short sequences whose end
 * state can be worked out by hand. Tracked reveals elements that are moved as raw bytes or not
 * destroyed. The last two tests use the chain of class records that the whole process shares, and
 * the second of them registers records already in it.
 */
#include <gtest/gtest.h>

#include "platform/base/Collections.h"
#include "support/Throws.h"

namespace
{

// Points to itself, so that a copy by bytes shows.
struct Tracked {
    Tracked(int number = 0) : value(number) { ++alive; }
    Tracked(const Tracked& other) : value(other.value) { ++alive; }
    // self stays as it is, since it belongs to the place and not to the value.
    Tracked& operator=(const Tracked& other)
    {
        value = other.value;
        return *this;
    }
    ~Tracked()
    {
        EXPECT_EQ(self, this);
        --alive;
    }
    int value;
    Tracked* self = this;
    static inline int alive = 0;
};

}

TEST(CollectionsTest, ArraysMoveTheirElementsAsObjects)
{
    {
        CArray<Tracked, const Tracked&> array;
        for (int i = 0; i < 100; ++i)
            array.Add(Tracked(i));
        // The argument refers into the array being shifted, so its value must be secured before
        // elements move.
        array.InsertAt(10, array[5], 3); // an element of its own
        // Leaves 5 to 9, the three inserted 5s, then 10 and onwards: 103 - 5 = 98 elements.
        array.RemoveAt(0, 5);
        EXPECT_EQ(array[5].value, 5);
        EXPECT_EQ(array[8].value, 10);
        // Grows from 98 to 201 and fills places 98 to 199 with default elements, whose value is 0.
        array.SetAtGrow(200, array[0]);
        EXPECT_EQ(array.GetSize(), 201);
        EXPECT_EQ(array[200].value, 5);
        EXPECT_EQ(array[150].value, 0);
        EXPECT_TRUE(Throws([&] { array[201]; }));
        // Place 200 exists, but two elements from there would pass the end. The count of 201 shows
        // that the refusal removed nothing.
        EXPECT_TRUE(Throws([&] { array.RemoveAt(200, 2); }));
        EXPECT_EQ(Tracked::alive, 201);
    }
    EXPECT_EQ(Tracked::alive, 0);
}

TEST(CollectionsTest, ListsKeepPositionsWhileNeighboursGo)
{
    CList<int, int> list;
    for (int i = 1; i <= 5; ++i)
        list.AddTail(i);
    POSITION three = list.Find(3);
    list.RemoveHead();
    list.InsertAfter(three, 30);
    list.InsertBefore(three, 29);
    list.RemoveAt(list.Find(4));
    std::vector<int> order;
    for (POSITION position = list.GetHeadPosition(); position;)
        order.push_back(list.GetNext(position));
    EXPECT_EQ(order, (std::vector{2, 29, 3, 30, 5}));
    EXPECT_EQ(list.GetAt(list.FindIndex(3)), 30);
    // Indices start at 0, so 5 is one past the last of the five elements.
    EXPECT_EQ(list.FindIndex(5), nullptr);
    list.RemoveAll();
    EXPECT_TRUE(Throws([&] { list.RemoveHead(); }));
}

TEST(CollectionsTest, MapsAreWalkedByBucketNewestFirst)
{
    CMap<int, int, int, int> map;
    // Without their last four bits and modulo 17, 0x110 and 0x00 fall into bucket 0, the other
    // three into bucket 1.
    for (int key : {0x110, 0x10, 0x00, 0x120, 0x11})
        map[key] = key;
    std::vector<int> order;
    for (POSITION position = map.GetStartPosition(); position;) {
        int key, value;
        // Moves position on before the key is removed, so the removal doesn't take away the entry
        // it stands on.
        map.GetNextAssoc(position, key, value);
        order.push_back(key);
        map.RemoveKey(key); // allowed for the one just handed out
    }
    EXPECT_EQ(order, (std::vector{0x00, 0x110, 0x11, 0x120, 0x10}));
    EXPECT_TRUE(map.IsEmpty());

    CMapStringToString texts;
    texts[u"key"] = u"value";
    CString value;
    EXPECT_TRUE(texts.Lookup(CString(u"key"), value));
    EXPECT_EQ(value, u"value");
    EXPECT_FALSE(texts.Lookup(u"Key", value));
}

TEST(CollectionsTest, ClassesAreKnownByTheirRecords)
{
    EXPECT_EQ(CRuntimeClass::FromName(u"CObList"), RUNTIME_CLASS(CObList));
    std::unique_ptr<CObject> made(CRuntimeClass::CreateObject("CStringArray"));
    EXPECT_TRUE(DYNAMIC_DOWNCAST(CStringArray, made.get()));
    EXPECT_FALSE(DYNAMIC_DOWNCAST(CObList, made.get()));
    EXPECT_FALSE(RUNTIME_CLASS(CPtrList)->CreateObject());
    // Every record is found under its own name and leads to CObject.
    for (const CRuntimeClass* record = CRuntimeClass::First(); record; record = record->Next()) {
        EXPECT_EQ(CRuntimeClass::FromName(record->m_lpszClassName), record) << record->m_lpszClassName;
        EXPECT_TRUE(record->IsDerivedFrom(RUNTIME_CLASS(CObject))) << record->m_lpszClassName;
    }
}

TEST(CollectionsTest, ASecondClassOfTheSameNameIsRefused)
{
    testing::internal::CaptureStderr();
    const platform::ClassRegistration again(*RUNTIME_CLASS(CObList)), root(*RUNTIME_CLASS(CObject));
    EXPECT_NE(testing::internal::GetCapturedStderr().find("Two classes are called CObList"), std::string::npos);
    // A record hooked in twice could close the chain to a ring, and the search for an unknown name
    // would go round it forever.
    EXPECT_FALSE(CRuntimeClass::FromName("NoSuchClass")); // the search ends
}
