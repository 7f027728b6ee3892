/*
 * Implements a growing array, a doubly linked list and a chained hash map as templates, and
 * derives ready-made classes for strings, numbers and pointers from them. Serialize writes a count
 * and then hands the elements to SerializeElements, which picks the stored form by type. Element
 * access with a bad index or a null position throws. A POSITION is the address of a list node or
 * map entry and is valid only as long as that lives. The typed wrappers at the end add casts to
 * the pointer collections and hold no data themselves.
 */
#pragma once
// The class library's arrays, lists and maps. Elements are moved and copied as the objects they are.

#include <algorithm>
#include <memory>
#include <new>
#include <type_traits>
#include <utility>

#include "platform/base/Archive.h"

struct __POSITION;
using POSITION = __POSITION*;

// How stored collections read and write their elements; specialise it for types of your own.
template <class Type>
void SerializeElements(CArchive& archive, Type* elements, INT_PTR count)
{
    // These two types need the archive's operators: a CString owns memory elsewhere, and an object
    // is stored by its content and not by its address.
    if constexpr (std::is_same_v<Type, CString> || std::is_same_v<Type, CObject*>) {
        for (; count-- > 0; ++elements) {
            if (archive.IsStoring())
                archive << *elements;
            else
                archive >> *elements;
        }
    } else if constexpr (std::is_trivially_copyable_v<Type> && !std::is_pointer_v<Type>) {
        // Copies the raw bytes of each element, padding included, so the layout of Type is part of
        // the stored format.
        for (; count-- > 0; ++elements) {
            if (archive.IsStoring())
                archive.Write(elements, sizeof(Type));
            else
                archive.ReadExactly(elements, sizeof(Type));
        }
    } else {
        // Raw pointers and types with their own copying end here at run time, not when compiling,
        // because the virtual Serialize is built for every collection. An array gets here even
        // when it is empty.
        AfxThrowNotSupportedException();
    }
}

template <class Key>
UINT HashKey(Key key)
{
    // Drops the low four bits, so the integers 0 to 15 all share hash 0 and 35 gives 2. A pointer
    // is shifted before it is cut to 32 bits, an integer afterwards.
    if constexpr (std::is_pointer_v<Key>)
        return UINT(reinterpret_cast<UINT_PTR>(key) >> 4);
    else
        return UINT(UINT_PTR(key)) >> 4;
}
// Hashes the characters. The general template would hash the address, and equal text in another
// buffer would not be found.
template <>
UINT HashKey<LPCWSTR>(LPCWSTR key);
template <>
inline UINT HashKey<const CString&>(const CString& key)
{
    // Must give the same hash as the LPCWSTR form, so that it makes no difference which type a map
    // takes its keys as.
    return HashKey<LPCWSTR>(key);
}
template <>
inline UINT HashKey<CString>(CString key)
{
    return HashKey<LPCWSTR>(key);
}

template <class First, class Second>
BOOL CompareElements(const First* first, const Second* second)
{
    // The types may differ: a map with CString keys compares the stored CString with the LPCWSTR
    // it is asked for, by CString's own operator.
    return *first == *second;
}

// One block of memory in which the first m_nSize slots hold live elements and the rest, up to
// m_nMaxSize, is raw. Whatever changes the size has to construct or destroy elements to keep that
// true.
template <class TYPE, class ARG_TYPE = const TYPE&>
class CArray : public CObject
{
public:
    CArray() = default;
    ~CArray() override
    {
        std::destroy_n(m_pData, m_nSize);
        Deallocate(m_pData);
    }

    INT_PTR GetSize() const { return m_nSize; }
    INT_PTR GetCount() const { return m_nSize; }
    BOOL IsEmpty() const { return m_nSize == 0; }
    INT_PTR GetUpperBound() const { return m_nSize - 1; }

    // The first allocation has exactly the size asked for.
    void SetSize(INT_PTR size, INT_PTR growBy = -1)
    {
        if (size < 0)
            AfxThrowInvalidArgException();
        if (growBy >= 0)
            m_nGrowBy = growBy;
        // Later growth adds at least Growth(), so that repeated Add calls don't reallocate each
        // time. With no step set the capacity goes 1, 5, 9, 13, 19.
        if (size > m_nMaxSize)
            Reallocate(m_pData ? std::max(size, m_nMaxSize + Growth()) : size);
        // New elements are value-initialized, so numbers and pointers start as 0. Shrinking
        // destroys the tail but keeps the memory.
        if (size > m_nSize)
            std::uninitialized_value_construct_n(m_pData + m_nSize, size - m_nSize);
        else
            std::destroy_n(m_pData + size, m_nSize - size);
        // Set last: if constructing an element throws, the old size still matches the live
        // elements.
        m_nSize = size;
    }
    void FreeExtra()
    {
        if (m_nMaxSize != m_nSize)
            Reallocate(m_nSize);
    }
    void RemoveAll()
    {
        // Destroys the elements first, so that FreeExtra then reallocates to 0 and leaves a null
        // pointer. The next SetSize counts as a first allocation again.
        SetSize(0);
        FreeExtra();
    }

    const TYPE& GetAt(INT_PTR index) const { return m_pData[Checked(index)]; }
    TYPE& GetAt(INT_PTR index) { return m_pData[Checked(index)]; }
    TYPE& ElementAt(INT_PTR index) { return m_pData[Checked(index)]; }
    const TYPE& ElementAt(INT_PTR index) const { return m_pData[Checked(index)]; }
    const TYPE& operator[](INT_PTR index) const { return m_pData[Checked(index)]; }
    TYPE& operator[](INT_PTR index) { return m_pData[Checked(index)]; }
    void SetAt(INT_PTR index, ARG_TYPE element) { m_pData[Checked(index)] = element; }
    const TYPE* GetData() const { return m_pData; }
    TYPE* GetData() { return m_pData; }

    void SetAtGrow(INT_PTR index, ARG_TYPE element)
    {
        // `element` may refer into this very array, and SetSize may free the memory it lies in.
        TYPE copy = element;
        // Slots skipped between the old end and `index` are value-initialized. A negative index
        // passes here and throws in Checked.
        if (index >= m_nSize)
            SetSize(index + 1);
        m_pData[Checked(index)] = std::move(copy);
    }
    INT_PTR Add(ARG_TYPE element)
    {
        SetAtGrow(m_nSize, element);
        return m_nSize - 1;
    }
    INT_PTR Append(const CArray& source)
    {
        // Both sizes are read before SetSize changes them, so an array can be appended to itself:
        // with 3 elements, slots 0 to 2 are copied to 3 to 5.
        INT_PTR old = m_nSize, count = source.m_nSize;
        SetSize(old + count);
        std::copy_n(source.m_pData, count, m_pData + old);
        return old;
    }
    void Copy(const CArray& source)
    {
        if (this == &source)
            return;
        // Slots that exist already are assigned over, and the capacity never shrinks here.
        SetSize(source.m_nSize);
        std::copy_n(source.m_pData, m_nSize, m_pData);
    }
    void InsertAt(INT_PTR index, ARG_TYPE element, INT_PTR count = 1)
    {
        if (index < 0 || count <= 0)
            AfxThrowInvalidArgException();
        // Copied before SetSize for the same reason as in SetAtGrow.
        TYPE copy = element;
        INT_PTR old = m_nSize;
        // An index beyond the end is allowed and leaves value-initialized slots before it: index 5
        // in an array of 3 gives size 6.
        SetSize(std::max(index, old) + count);
        // Goes from the back because the ranges overlap. Inserting 2 at index 1 of 3 elements
        // moves 2 to 4 first and then 1 to 3.
        if (index < old)
            std::move_backward(m_pData + index, m_pData + old, m_pData + old + count);
        std::fill_n(m_pData + index, count, copy);
    }
    void InsertAt(INT_PTR index, const CArray* elements)
    {
        // A count of 0 would throw in the other InsertAt; here an empty source changes nothing.
        if (elements->IsEmpty())
            return;
        // Only a filler to open the gap with; copy_n overwrites all of it.
        TYPE first = elements->GetAt(0);
        InsertAt(index, first, elements->GetSize());
        std::copy_n(elements->m_pData, elements->m_nSize, m_pData + index);
    }
    void RemoveAt(INT_PTR index, INT_PTR count = 1)
    {
        // Compares with m_nSize - index instead of adding index and count, which could overflow.
        // Removing 0 elements at the very end is allowed.
        if (index < 0 || count < 0 || index > m_nSize || count > m_nSize - index)
            AfxThrowInvalidArgException();
        // Closes the gap first, so that the surplus elements are at the end, where SetSize
        // destroys them.
        std::move(m_pData + index + count, m_pData + m_nSize, m_pData + index);
        SetSize(m_nSize - count);
    }

    TYPE* begin() { return m_pData; }
    TYPE* end() { return m_pData + m_nSize; }
    const TYPE* begin() const { return m_pData; }
    const TYPE* end() const { return m_pData + m_nSize; }

    void Serialize(CArchive& archive) override
    {
        // Loading replaces the content. ReadCount(1) demands at least one byte for each element,
        // so a damaged count throws before SetSize allocates memory for it.
        if (archive.IsStoring())
            archive.WriteCount(m_nSize);
        else
            SetSize(archive.ReadCount(1));
        SerializeElements<TYPE>(archive, m_pData, m_nSize);
    }

protected:
    // A step set through SetSize wins; otherwise the array grows by half, but by at least 4.
    INT_PTR Growth() const { return m_nGrowBy ? m_nGrowBy : std::max<INT_PTR>(4, m_nMaxSize / 2); }
    INT_PTR Checked(INT_PTR index) const
    {
        if (index < 0 || index >= m_nSize)
            AfxThrowInvalidArgException();
        return index;
    }
    void Reallocate(INT_PTR size)
    {
        // The cast makes a negative size huge, so this catches it together with products that
        // would overflow.
        if (size_t(size) > PTRDIFF_MAX / sizeof(TYPE))
            AfxThrowMemoryException();
        TYPE* data = size ? static_cast<TYPE*>(::operator new(size * sizeof(TYPE))) : nullptr;
        // The old block goes only after its elements have moved out. Pointers and references into
        // the array are invalid from then on.
        std::uninitialized_move_n(m_pData, m_nSize, data);
        std::destroy_n(m_pData, m_nSize);
        Deallocate(m_pData);
        m_pData = data;
        m_nMaxSize = size;
    }
    static void Deallocate(TYPE* data) { ::operator delete(data); }

    TYPE* m_pData = nullptr;
    INT_PTR m_nSize = 0;
    INT_PTR m_nMaxSize = 0;
    // 0 leaves the step to Growth().
    INT_PTR m_nGrowBy = 0;
};

// Each element has a node of its own, so positions and references stay valid while others are
// added or removed, until their own node goes.
template <class TYPE, class ARG_TYPE = const TYPE&>
class CList : public CObject
{
protected:
    struct CNode {
        CNode* pNext;
        CNode* pPrev;
        TYPE data;
    };

public:
    explicit CList(INT_PTR blockSize = 10) {}
    ~CList() override { RemoveAll(); }

    INT_PTR GetCount() const { return m_nCount; }
    INT_PTR GetSize() const { return m_nCount; }
    BOOL IsEmpty() const { return m_nCount == 0; }

    // On an empty list the head is null and Node throws, as for the tail and for both Remove
    // functions.
    TYPE& GetHead() { return Node(m_pNodeHead)->data; }
    const TYPE& GetHead() const { return Node(m_pNodeHead)->data; }
    TYPE& GetTail() { return Node(m_pNodeTail)->data; }
    const TYPE& GetTail() const { return Node(m_pNodeTail)->data; }

    TYPE RemoveHead() { return Take(Node(m_pNodeHead)); }
    TYPE RemoveTail() { return Take(Node(m_pNodeTail)); }
    POSITION AddHead(ARG_TYPE element) { return Insert(element, nullptr, m_pNodeHead); }
    POSITION AddTail(ARG_TYPE element) { return Insert(element, m_pNodeTail, nullptr); }
    void AddHead(CList* list)
    {
        // Walks backward because each AddHead goes in front of the one before: {1, 2} put before
        // {3} gives 1, 2, 3.
        for (CNode* node = list->m_pNodeTail; node; node = node->pPrev)
            AddHead(node->data);
    }
    void AddTail(CList* list)
    {
        for (CNode* node = list->m_pNodeHead; node; node = node->pNext)
            AddTail(node->data);
    }
    void RemoveAll()
    {
        // Empties the list before deleting, so that an element's destructor that looks at the list
        // doesn't meet nodes half gone.
        CNode* node = m_pNodeHead;
        m_pNodeHead = m_pNodeTail = nullptr;
        m_nCount = 0;
        while (node)
            delete std::exchange(node, node->pNext);
    }

    POSITION GetHeadPosition() const { return POSITION(m_pNodeHead); }
    POSITION GetTailPosition() const { return POSITION(m_pNodeTail); }
    TYPE& GetNext(POSITION& position) { return Step(position, &CNode::pNext); }
    const TYPE& GetNext(POSITION& position) const { return Step(position, &CNode::pNext); }
    TYPE& GetPrev(POSITION& position) { return Step(position, &CNode::pPrev); }
    const TYPE& GetPrev(POSITION& position) const { return Step(position, &CNode::pPrev); }

    TYPE& GetAt(POSITION position) { return Node(position)->data; }
    const TYPE& GetAt(POSITION position) const { return Node(position)->data; }
    void SetAt(POSITION position, ARG_TYPE element) { Node(position)->data = element; }
    // The position is dead afterwards. To remove while walking, keep the old position, step with
    // GetNext, then remove the kept one.
    void RemoveAt(POSITION position) { Unlink(Node(position)); }
    POSITION InsertBefore(POSITION position, ARG_TYPE element)
    {
        // A null position means the very start here, and the very end in InsertAfter.
        if (!position)
            return AddHead(element);
        return Insert(element, Node(position)->pPrev, Node(position));
    }
    POSITION InsertAfter(POSITION position, ARG_TYPE element)
    {
        if (!position)
            return AddTail(element);
        return Insert(element, Node(position), Node(position)->pNext);
    }

    POSITION Find(ARG_TYPE element, POSITION startAfter = nullptr) const
    {
        // The search begins behind `startAfter`, so passing the last hit finds the next one.
        CNode* node = startAfter ? Node(startAfter)->pNext : m_pNodeHead;
        while (node && !CompareElements(&node->data, &element))
            node = node->pNext;
        return POSITION(node);
    }
    POSITION FindIndex(INT_PTR index) const
    {
        // Out of range gives null instead of throwing. Otherwise it walks from the head, so
        // calling it in a loop over all indexes gets slow.
        if (index < 0 || index >= m_nCount)
            return nullptr;
        CNode* node = m_pNodeHead;
        while (index--)
            node = node->pNext;
        return POSITION(node);
    }

    void Serialize(CArchive& archive) override
    {
        if (archive.IsStoring()) {
            archive.WriteCount(m_nCount);
            for (CNode* node = m_pNodeHead; node; node = node->pNext)
                SerializeElements<TYPE>(archive, &node->data, 1);
        } else {
            // Appends to what the list already holds, unlike the array, which is resized to the
            // stored count.
            for (DWORD_PTR count = archive.ReadCount(1); count--;) {
                TYPE element{};
                SerializeElements<TYPE>(archive, &element, 1);
                AddTail(element);
            }
        }
    }

protected:
    static CNode* Node(void* position)
    {
        // Only null is noticed; a position of a removed node or of another list is not.
        if (!position)
            AfxThrowInvalidArgException();
        return static_cast<CNode*>(position);
    }
    static TYPE& Step(POSITION& position, CNode* CNode::*way)
    {
        // Hands out the current element and moves the position on, so the position is already null
        // when the last element is returned.
        CNode* node = Node(position);
        position = POSITION(node->*way);
        return node->data;
    }
    POSITION Insert(ARG_TYPE element, CNode* previous, CNode* next)
    {
        // The node is complete before any link changes, so an exception from the allocation or the
        // copy leaves the list as it was. A missing neighbour means that head or tail must point
        // to the node.
        CNode* node = new CNode{next, previous, element};
        (previous ? previous->pNext : m_pNodeHead) = node;
        (next ? next->pPrev : m_pNodeTail) = node;
        ++m_nCount;
        return POSITION(node);
    }
    // Without a neighbour on one side the head or tail takes over the link; for the only node both
    // become null.
    void Unlink(CNode* node)
    {
        (node->pPrev ? node->pPrev->pNext : m_pNodeHead) = node->pNext;
        (node->pNext ? node->pNext->pPrev : m_pNodeTail) = node->pPrev;
        --m_nCount;
        delete node;
    }
    TYPE Take(CNode* node)
    {
        // Must be moved out first, since Unlink deletes the node.
        TYPE element = std::move(node->data);
        Unlink(node);
        return element;
    }

    CNode* m_pNodeHead = nullptr;
    CNode* m_pNodeTail = nullptr;
    INT_PTR m_nCount = 0;
};

// Walks its buckets upward, in each the newest entry first. That order shows and is stored, so neither the
// hash nor the number of buckets may change.
template <class KEY, class ARG_KEY = const KEY&, class VALUE = KEY, class ARG_VALUE = const VALUE&>
class CMap : public CObject
{
protected:
    struct CAssoc;

public:
    // The key is const because a changed one would sit in the wrong bucket and not be found again.
    struct CPair {
        const KEY key;
        VALUE value;
    };

    explicit CMap(INT_PTR blockSize = 10) {}
    ~CMap() override { RemoveAll(); }

    INT_PTR GetCount() const { return m_nCount; }
    INT_PTR GetSize() const { return m_nCount; }
    BOOL IsEmpty() const { return m_nCount == 0; }

    BOOL Lookup(ARG_KEY key, VALUE& value) const
    {
        // `value` stays untouched when the key is missing.
        const CAssoc* entry = Find(key);
        if (entry)
            value = entry->value;
        return entry != nullptr;
    }
    CPair* PLookup(ARG_KEY key) { return Find(key); }
    const CPair* PLookup(ARG_KEY key) const { return Find(key); }
    // Makes the entry when there is none.
    VALUE& operator[](ARG_KEY key)
    {
        if (CAssoc* entry = Find(key))
            return entry->value;
        // The table is made with the first entry; lookups and removals before that cope with its
        // absence.
        if (!m_pHashTable)
            InitHashTable(m_nHashTableSize);
        UINT hash = HashKey<ARG_KEY>(key);
        CAssoc*& bucket = m_pHashTable[hash % m_nHashTableSize];
        // Goes to the front of its bucket, with the old first entry as its successor. The value
        // starts as VALUE{}, so null or 0 for plain types.
        bucket = new CAssoc{{key, VALUE{}}, bucket, hash};
        ++m_nCount;
        return bucket->value;
    }
    // An existing key keeps its entry and its place in the walk; only the value changes.
    void SetAt(ARG_KEY key, ARG_VALUE value) { (*this)[key] = value; }
    BOOL RemoveKey(ARG_KEY key)
    {
        if (!m_pHashTable)
            return FALSE;
        // Points at the link and not at the entry, so the first one in a bucket is unlinked just
        // like the later ones.
        CAssoc** place = &m_pHashTable[HashKey<ARG_KEY>(key) % m_nHashTableSize];
        while (*place && !CompareElements(&(*place)->key, &key))
            place = &(*place)->pNext;
        if (!*place)
            return FALSE;
        CAssoc* entry = *place;
        *place = entry->pNext;
        --m_nCount;
        delete entry;
        return TRUE;
    }
    void RemoveAll()
    {
        // Takes the table away first, so the map is already empty while entries are destroyed. The
        // number of buckets stays and serves for the next table.
        auto table = std::move(m_pHashTable);
        m_nCount = 0;
        for (UINT bucket = 0; table && bucket < m_nHashTableSize; ++bucket) {
            for (CAssoc* entry = table[bucket]; entry;)
                delete std::exchange(entry, entry->pNext);
        }
    }

    // The count is tested first because FirstFrom needs a table, which a map without entries may
    // not have.
    POSITION GetStartPosition() const { return POSITION(m_nCount ? FirstFrom(0) : nullptr); }
    // The entry just handed out may be removed before the next step.
    void GetNextAssoc(POSITION& position, KEY& key, VALUE& value) const
    {
        const CPair* entry = Step(position);
        key = entry->key;
        value = entry->value;
    }
    const CPair* PGetFirstAssoc() const { return m_nCount ? FirstFrom(0) : nullptr; }
    CPair* PGetFirstAssoc() { return m_nCount ? FirstFrom(0) : nullptr; }
    const CPair* PGetNextAssoc(const CPair* entry) const { return After(static_cast<const CAssoc*>(entry)); }
    CPair* PGetNextAssoc(const CPair* entry) { return After(static_cast<const CAssoc*>(entry)); }

    UINT GetHashTableSize() const { return m_nHashTableSize; }
    // Only while the map is empty.
    void InitHashTable(UINT size, BOOL allocateNow = TRUE)
    {
        // Existing entries would be lost with the old table, and size 0 would make the bucket
        // calculation divide by zero.
        if (m_nCount || !size)
            AfxThrowInvalidArgException();
        m_nHashTableSize = size;
        // Without allocation only the size is noted, and the first new entry makes the table.
        m_pHashTable = allocateNow ? std::make_unique<CAssoc*[]>(size) : nullptr;
    }

    void Serialize(CArchive& archive) override
    {
        if (archive.IsStoring()) {
            archive.WriteCount(m_nCount);
            for (CPair* entry = PGetFirstAssoc(); entry; entry = PGetNextAssoc(entry)) {
                SerializeElements<KEY>(archive, const_cast<KEY*>(&entry->key), 1);
                SerializeElements<VALUE>(archive, &entry->value, 1);
            }
        } else {
            // Key and value take at least a byte each, hence 2. Entries are added to those
            // present, and a key that comes twice keeps its last value.
            for (DWORD_PTR count = archive.ReadCount(2); count--;) {
                KEY key{};
                VALUE value{};
                SerializeElements<KEY>(archive, &key, 1);
                SerializeElements<VALUE>(archive, &value, 1);
                SetAt(key, value);
            }
        }
    }

protected:
    // The full hash is kept so that After finds the bucket without hashing the key again, and Find
    // rarely has to compare keys.
    struct CAssoc : CPair {
        CAssoc* pNext;
        UINT nHashValue;
    };

    CAssoc* Find(ARG_KEY key) const
    {
        if (!m_pHashTable)
            return nullptr;
        UINT hash = HashKey<ARG_KEY>(key);
        CAssoc* entry = m_pHashTable[hash % m_nHashTableSize];
        // The hashes are compared first, as that is cheap; keys that share a bucket usually differ
        // there already.
        while (entry && !(entry->nHashValue == hash && CompareElements(&entry->key, &key)))
            entry = entry->pNext;
        return entry;
    }
    CAssoc* FirstFrom(UINT bucket) const
    {
        for (; bucket < m_nHashTableSize; ++bucket) {
            if (m_pHashTable[bucket])
                return m_pHashTable[bucket];
        }
        return nullptr;
    }
    CAssoc* After(const CAssoc* entry) const
    {
        // At the end of a chain the search goes on in the next bucket: hash 3299 of 17 buckets is
        // in 1, so it continues from 2.
        return entry->pNext ? entry->pNext : FirstFrom(entry->nHashValue % m_nHashTableSize + 1);
    }
    const CPair* Step(POSITION& position) const
    {
        if (!position)
            AfxThrowInvalidArgException();
        auto entry = reinterpret_cast<CAssoc*>(position);
        // The successor is fetched now, while the entry still exists; that is what lets the caller
        // remove it.
        position = POSITION(After(entry));
        return entry;
    }

    std::unique_ptr<CAssoc*[]> m_pHashTable;
    // The bucket count never grows by itself, so a large map should get a fitting size from
    // InitHashTable before it is filled.
    UINT m_nHashTableSize = 17;
    INT_PTR m_nCount = 0;
};

// Holds pointers only: removing elements or destroying the array doesn't delete the objects. The
// same goes for the other pointer collections below.
class CObArray : public CArray<CObject*, CObject*>
{
    DECLARE_SERIAL(CObArray)
};
// Has no stored form: Serialize ends in the exception of SerializeElements, because an address
// means nothing in a later run.
class CPtrArray : public CArray<void*, void*>
{
    DECLARE_DYNAMIC(CPtrArray)
};
// Takes LPCWSTR but stores CString, so the array has its own copy of each text.
class CStringArray : public CArray<CString, LPCWSTR>
{
    DECLARE_SERIAL(CStringArray)
};
class CByteArray : public CArray<BYTE, BYTE>
{
    DECLARE_SERIAL(CByteArray)
};
class CWordArray : public CArray<WORD, WORD>
{
    DECLARE_SERIAL(CWordArray)
};
class CDWordArray : public CArray<DWORD, DWORD>
{
    DECLARE_SERIAL(CDWordArray)
};
class CUIntArray : public CArray<UINT, UINT>
{
    DECLARE_DYNAMIC(CUIntArray)
};

class CObList : public CList<CObject*, CObject*>
{
    DECLARE_SERIAL(CObList)
public:
    using CList::CList;
};
class CPtrList : public CList<void*, void*>
{
    DECLARE_DYNAMIC(CPtrList)
public:
    using CList::CList;
};
class CStringList : public CList<CString, LPCWSTR>
{
    DECLARE_SERIAL(CStringList)
public:
    using CList::CList;
};

// Keys are passed as LPCWSTR, which selects the hash over the characters; the entry holds its own
// CString of the key.
class CMapStringToString : public CMap<CString, LPCWSTR, CString, LPCWSTR>
{
    DECLARE_SERIAL(CMapStringToString)
public:
    using CMap::CMap;
};
class CMapStringToOb : public CMap<CString, LPCWSTR, CObject*, CObject*>
{
    DECLARE_SERIAL(CMapStringToOb)
public:
    using CMap::CMap;
};
class CMapStringToPtr : public CMap<CString, LPCWSTR, void*, void*>
{
    DECLARE_DYNAMIC(CMapStringToPtr)
public:
    using CMap::CMap;
};
class CMapPtrToPtr : public CMap<void*, void*, void*, void*>
{
    DECLARE_DYNAMIC(CMapPtrToPtr)
public:
    using CMap::CMap;
};
class CMapPtrToWord : public CMap<void*, void*, WORD, WORD>
{
    DECLARE_DYNAMIC(CMapPtrToWord)
public:
    using CMap::CMap;
};
class CMapWordToPtr : public CMap<WORD, WORD, void*, void*>
{
    DECLARE_DYNAMIC(CMapWordToPtr)
public:
    using CMap::CMap;
};
class CMapWordToOb : public CMap<WORD, WORD, CObject*, CObject*>
{
    DECLARE_SERIAL(CMapWordToOb)
public:
    using CMap::CMap;
};

// The pointer collections with the pointers' real type. Loading doesn't check it: test what comes from outside.
template <class BASE_CLASS, class TYPE>
class CTypedPtrArray : public BASE_CLASS
{
public:
    // Returns by value with a static_cast, which nothing checks at run time: the element must
    // really be of that type.
    TYPE GetAt(INT_PTR index) const { return static_cast<TYPE>(BASE_CLASS::GetAt(index)); }
    TYPE operator[](INT_PTR index) const { return GetAt(index); }
    // A cast pointer would be a temporary that can't be assigned to, so the slot itself is viewed
    // as TYPE. That adjusts no address, so the base pointer and the TYPE pointer to an object must
    // be equal.
    TYPE& ElementAt(INT_PTR index) { return reinterpret_cast<TYPE&>(BASE_CLASS::ElementAt(index)); }
    TYPE& operator[](INT_PTR index) { return ElementAt(index); }
    // Does nothing but narrow the parameter, so that the compiler refuses pointers of other types.
    // Add and InsertAt do the same.
    void SetAt(INT_PTR index, TYPE element) { BASE_CLASS::SetAt(index, element); }
    void SetAtGrow(INT_PTR index, TYPE element) { BASE_CLASS::SetAtGrow(index, element); }
    INT_PTR Add(TYPE element) { return BASE_CLASS::Add(element); }
    void InsertAt(INT_PTR index, TYPE element, INT_PTR count = 1) { BASE_CLASS::InsertAt(index, element, count); }
    void InsertAt(INT_PTR index, const CTypedPtrArray* elements) { BASE_CLASS::InsertAt(index, elements); }
    // Let a range-based for loop see TYPE elements, under the same condition as ElementAt.
    TYPE* begin() { return reinterpret_cast<TYPE*>(BASE_CLASS::begin()); }
    TYPE* end() { return reinterpret_cast<TYPE*>(BASE_CLASS::end()); }
    const TYPE* begin() const { return reinterpret_cast<const TYPE*>(BASE_CLASS::begin()); }
    const TYPE* end() const { return reinterpret_cast<const TYPE*>(BASE_CLASS::end()); }
};

template <class BASE_CLASS, class TYPE>
class CTypedPtrList : public BASE_CLASS
{
public:
    explicit CTypedPtrList(INT_PTR blockSize = 10) : BASE_CLASS(blockSize) {}
    // The non-const form gives the slot itself, so that it can be assigned; the const form gives a
    // copy of the pointer. GetTail, GetNext, GetPrev and GetAt follow the same pattern.
    TYPE& GetHead() { return reinterpret_cast<TYPE&>(BASE_CLASS::GetHead()); }
    TYPE GetHead() const { return static_cast<TYPE>(BASE_CLASS::GetHead()); }
    TYPE& GetTail() { return reinterpret_cast<TYPE&>(BASE_CLASS::GetTail()); }
    TYPE GetTail() const { return static_cast<TYPE>(BASE_CLASS::GetTail()); }
    TYPE RemoveHead() { return static_cast<TYPE>(BASE_CLASS::RemoveHead()); }
    TYPE RemoveTail() { return static_cast<TYPE>(BASE_CLASS::RemoveTail()); }
    POSITION AddHead(TYPE element) { return BASE_CLASS::AddHead(element); }
    POSITION AddTail(TYPE element) { return BASE_CLASS::AddTail(element); }
    // Accepts only a list of the same element type, which keeps foreign pointers out.
    void AddHead(CTypedPtrList* list) { BASE_CLASS::AddHead(list); }
    void AddTail(CTypedPtrList* list) { BASE_CLASS::AddTail(list); }
    TYPE& GetNext(POSITION& position) { return reinterpret_cast<TYPE&>(BASE_CLASS::GetNext(position)); }
    TYPE GetNext(POSITION& position) const { return static_cast<TYPE>(BASE_CLASS::GetNext(position)); }
    TYPE& GetPrev(POSITION& position) { return reinterpret_cast<TYPE&>(BASE_CLASS::GetPrev(position)); }
    TYPE GetPrev(POSITION& position) const { return static_cast<TYPE>(BASE_CLASS::GetPrev(position)); }
    TYPE& GetAt(POSITION position) { return reinterpret_cast<TYPE&>(BASE_CLASS::GetAt(position)); }
    TYPE GetAt(POSITION position) const { return static_cast<TYPE>(BASE_CLASS::GetAt(position)); }
    void SetAt(POSITION position, TYPE element) { BASE_CLASS::SetAt(position, element); }
};

template <class BASE_CLASS, class KEY, class VALUE>
class CTypedPtrMap : public BASE_CLASS
{
public:
    explicit CTypedPtrMap(INT_PTR blockSize = 10) : BASE_CLASS(blockSize) {}
    BOOL Lookup(KEY key, VALUE& value) const
    {
        // Goes through PLookup because the base's Lookup wants a reference to its own value type,
        // to which a VALUE& doesn't convert.
        auto entry = BASE_CLASS::PLookup(key);
        if (entry)
            value = static_cast<VALUE>(entry->value);
        return entry != nullptr;
    }
    // Adds a null pointer for a missing key, like the base class; use Lookup to ask without
    // adding.
    VALUE& operator[](KEY key) { return reinterpret_cast<VALUE&>(BASE_CLASS::operator[](key)); }
    void SetAt(KEY key, VALUE value) { BASE_CLASS::SetAt(key, value); }
    BOOL RemoveKey(KEY key) { return BASE_CLASS::RemoveKey(key); }
    void GetNextAssoc(POSITION& position, KEY& key, VALUE& value) const
    {
        // Step throws at a null position and has already moved on when the casts below are made.
        auto entry = BASE_CLASS::Step(position);
        key = KEY(entry->key);
        value = static_cast<VALUE>(entry->value);
    }
};
