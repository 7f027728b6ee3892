/*
 * Writes values through CZynRegistry, reads them back, and checks the stored bytes as well as what
 * happens with values of the wrong kind. The fixture creates a key for each test and deletes the
 * whole branch afterwards, so no test sees the values of another. Saved and Other are two
 * serializable classes with which the object tests tell an expected class from a wrong one.
 * Objects and buffers that a read creates belong to the caller.
 */
#include <gtest/gtest.h>

#include "core/ZynRegistry.h"

namespace
{

// The serial macros let an archive create the object by its class, and one Serialize handles both
// directions, so the order of fields cannot differ between them.
class Saved : public CObject
{
    DECLARE_SERIAL(Saved)

public:
    void Serialize(CArchive& ar) override { ar.IsStoring() ? void(ar << m_nValue) : void(ar >> m_nValue); }
    int m_nValue = 0;
};
IMPLEMENT_SERIAL(Saved, CObject, 1)

class Other : public CObject
{
    DECLARE_SERIAL(Other)
};
IMPLEMENT_SERIAL(Other, CObject, 1)

class ZynRegistryTest : public testing::Test
{
protected:
    ZynRegistryTest() { EXPECT_TRUE(m_registry.CreateKey(u"Software\\Test\\State\\")); }
    // A registry object of its own deletes the parent key, which takes the State key opened by
    // m_registry along.
    ~ZynRegistryTest() override { CZynRegistry().DeleteKey(u"Software\\Test"); }

    // Read allocates the buffer with new[], so it is copied into the vector and then released
    // here.
    std::vector<BYTE> Bytes(LPCTSTR lpszName)
    {
        BYTE* pData = nullptr;
        UINT nBytes = 0;
        EXPECT_TRUE(m_registry.Read(lpszName, &pData, &nBytes));
        std::vector<BYTE> bytes(pData, pData + nBytes);
        delete[] pData;
        return bytes;
    }

    CZynRegistry m_registry;
};

}

TEST_F(ZynRegistryTest, ValuesHaveTheirStoredForm)
{
    CPoint point(1, -2), pointRead;
    CRect rect(1, 2, 3, 4), rectRead;
    CSize size(5, 6), sizeRead;
    CWordArray words, wordsRead;
    words.Add(0x1234);
    ASSERT_TRUE(m_registry.Write(u"point", point) && m_registry.Write(u"rect", rect) &&
                m_registry.Write(u"size", size) && m_registry.Write(u"words", words) &&
                m_registry.Write(u"text", u"Größe") && m_registry.Write(u"number", -7));
    // The number is written last, so the type is that of a DWORD, 4.
    EXPECT_EQ(m_registry.m_dwLastType, 4u);
    // A point has two bytes ahead of its coordinates, which follow as 32-bit values with the low
    // byte first: -2 becomes FE FF FF FF. Rectangles and sizes have no such prefix, and the array
    // begins with a 32-bit count.
    EXPECT_EQ(Bytes(u"point"), (std::vector<BYTE>{2, 0, 1, 0, 0, 0, 0xFE, 0xFF, 0xFF, 0xFF}));
    EXPECT_EQ(Bytes(u"rect"), (std::vector<BYTE>{1, 0, 0, 0, 2, 0, 0, 0, 3, 0, 0, 0, 4, 0, 0, 0}));
    EXPECT_EQ(Bytes(u"size"), (std::vector<BYTE>{5, 0, 0, 0, 6, 0, 0, 0}));
    EXPECT_EQ(Bytes(u"words"), (std::vector<BYTE>{1, 0, 0, 0, 0x34, 0x12}));

    CString strRead;
    int nRead = 0;
    ASSERT_TRUE(m_registry.Read(u"point", pointRead) && m_registry.Read(u"rect", rectRead) &&
                m_registry.Read(u"size", sizeRead) && m_registry.Read(u"words", wordsRead) &&
                m_registry.Read(u"text", strRead) && m_registry.Read(u"number", nRead));
    EXPECT_TRUE(pointRead == point && rectRead == rect && sizeRead == size && strRead == u"Größe" && nRead == -7);
    EXPECT_EQ(wordsRead.GetSize(), 1);
}

TEST_F(ZynRegistryTest, OtherKindsOfValuesAreRefused)
{
    CDWordArray three;
    three.SetSize(3);
    m_registry.Write(u"three", three);
    m_registry.Write(u"number", 5);
    CPoint point(7, 8);
    EXPECT_FALSE(m_registry.Read(u"three", point));
    // A failed read leaves the point as it was, whereas a failed read of a string empties it.
    EXPECT_EQ(point, CPoint(7, 8));
    CString strText = u"old";
    EXPECT_FALSE(m_registry.Read(u"number", strText));
    EXPECT_EQ(m_registry.m_lLastError, LONG(ERROR_DATATYPE_MISMATCH));
    EXPECT_TRUE(strText.IsEmpty());
    // A count that promises more than there is.
    BYTE lie[] = {0xFF, 0xFF, 0xFF, 0x7F, 1, 0};
    // The count reads as 2147483647 but just one word follows, so it has to be checked against the
    // size of the data.
    m_registry.Write(u"lie", lie, sizeof lie);
    CWordArray words;
    EXPECT_FALSE(m_registry.Read(u"lie", words));
}

TEST_F(ZynRegistryTest, OnlyTheExpectedClassIsMade)
{
    Saved saved;
    saved.m_nValue = 42;
    ASSERT_TRUE(m_registry.Write(u"object", &saved));
    CObject* pObject = nullptr;
    ASSERT_TRUE(m_registry.Read(u"object", pObject, RUNTIME_CLASS(Saved)));
    EXPECT_EQ(static_cast<Saved*>(pObject)->m_nValue, 42);
    delete pObject;
    pObject = nullptr;
    // The stored object is a Saved, so asking for Other must fail and leave the pointer null.
    EXPECT_FALSE(m_registry.Read(u"object", pObject, RUNTIME_CLASS(Other)));
    EXPECT_EQ(pObject, nullptr);

    CObList list, read;
    // The list holds a pointer to the local object and does not own it. The list read back holds a
    // new object, which the test deletes.
    list.AddTail(&saved);
    ASSERT_TRUE(m_registry.Write(u"list", list));
    EXPECT_FALSE(m_registry.Read(u"list", read, RUNTIME_CLASS(Other)));
    ASSERT_TRUE(m_registry.Read(u"list", read, RUNTIME_CLASS(Saved)));
    // A count of one also shows that the refused attempt left nothing in the list.
    ASSERT_EQ(read.GetCount(), 1);
    delete read.RemoveHead();
}

TEST_F(ZynRegistryTest, DeletingTakesWhatIsBelowAndNeverTheRoot)
{
    CZynRegistry().CreateKey(u"Software\\Test\\State\\Deep\\Deeper");
    CZynRegistryHolder holder;
    CZynRegistry& readOnly = holder.GetRegistry(FALSE, TRUE);
    EXPECT_FALSE(readOnly.DeleteKey(u"Software\\Test"));
    EXPECT_FALSE(readOnly.Write(u"x", 1));
    // These paths name no key below the root, and accepting one would delete the whole root. The
    // deep key is looked up afterwards to prove that nothing was lost.
    for (LPCTSTR nothing : {u"", u"\\", u"\\\\"})
        EXPECT_FALSE(CZynRegistry().DeleteKey(nothing));
    EXPECT_TRUE(CZynRegistry().KeyExists(u"Software\\Test\\State\\Deep\\"));
    // A Windows registry key with subkeys cannot be removed by a plain RegDeleteKey, so the branch
    // has to be cleared from below.
    EXPECT_TRUE(CZynRegistry().DeleteKey(u"Software\\Test\\"));
    EXPECT_FALSE(CZynRegistry().KeyExists(u"Software\\Test"));
}

TEST_F(ZynRegistryTest, EveryProgramHasAPlaceOfItsOwn)
{
    CWinApp app(u"Notes");
    // MFC releases this name with free() when the registry key is set, so it must be a heap copy
    // and not the literal.
    app.m_pszProfileName = _wcsdup(app.m_pszAppName); // as the start of a program does
    EXPECT_EQ(GetRegistryPath(u"Bars"), u"SOFTWARE\\Notes\\Bars\\");
    app.SetRegistryKey(u"Ann");
    EXPECT_EQ(GetRegistryPath(u"Bars"), u"SOFTWARE\\Ann\\Notes\\Bars\\");
}
