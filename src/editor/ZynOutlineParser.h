#pragma once
// Finds the blocks of a text that can be collapsed.

#include <array>
#include <memory>
#include <vector>

#include "platform/platform.h"

class CZynEditCtrl;
class CZynEditText;
class CZynOutlineBaseNode;
class CZynOutlineChanges;
class CZynOutlineNode;

class CZynOutlineParser : public CObject
{
public:
    struct BlockType {
        CString m_strStart;
        CString m_strEnd;
        CString m_strReplace = u"...";
        BOOL m_bNested = TRUE; // else it is read as a whole, whatever stands in it
        BOOL m_bIgnore = FALSE;
        std::vector<CString> m_keywords; // that may head such a block
        BOOL m_bOneLine = FALSE;         // ends with its line at the latest
    };

    CZynOutlineParser();
    ~CZynOutlineParser() override;

    // Brings the nodes up to date around a stretch of text that changed. FALSE: they aren't, since more than maxLength
    // characters would have to be read. Asked again for the whole text, it goes on where it stopped.
    virtual BOOL Parse(const CZynEditText& text, int start, int length, CZynOutlineNode* root,
                       CZynOutlineChanges& changes, int maxLength = INT_MAX);
    virtual void SetDefaults(); // for C and its relatives
    // A type without an end is an escape sequence.
    virtual void AddBlockType(const BlockType& type);
    virtual void AddEscapeSequence(const CString& sequence);
    virtual void RemoveAllBlockTypes();

    BOOL IsBlockChar(char16_t ch) const; // part of what begins or ends blocks
    void OnTextChanged();                // what was read of the whole text isn't worth anything any more

    std::vector<BlockType> m_blockTypes; // which of them matches first counts
    std::vector<CString> m_escapeSequences;
    CString m_strWordDelimiters;
    BOOL m_bCaseSensitive = TRUE;
    BOOL m_bWholeWords = FALSE;
    CZynEditCtrl* m_pOwner = nullptr;

private:
    struct Block { // from the first character of its start string to the last of its end string
        int m_nStart = 0;
        int m_nEnd = -1;
        int m_nType = -1;
    };
    struct Scan {
        std::vector<Block> m_blocks; // by their start
        BOOL m_bBalanced = TRUE;
        // How far it has come:
        size_t m_nNext = 0;
        size_t m_nFirstType = 0;    // that may begin there; the others were tried
        std::vector<size_t> m_open; // blocks without an end yet
        int m_nWholeType = -1;      // of the one that it is in, if that is read as a whole
        size_t m_nWholeStart = 0;
    };

    Scan ScanRange(std::u16string_view text) const;
    bool ScanOn(std::u16string_view text, Scan& scan, size_t count) const;
    bool FindEnd(std::u16string_view text, Scan& scan, size_t limit) const;
    void CloseBlock(Scan& scan, int type, int end) const;
    bool MatchesAt(std::u16string_view text, size_t offset, const CString& part) const;
    void FindHeader(std::u16string_view text, const std::vector<Block>& blocks, size_t block, int& start,
                    int& nameLength) const;
    bool ParseBetween(const CZynEditText& text, int start, int end, CZynOutlineNode* parent, bool root,
                      CZynOutlineChanges& changes, int maxLength) const;
    bool CanFold(std::u16string_view block) const;
    bool DescribeBlock(std::u16string_view text, const std::vector<Block>& blocks, size_t index,
                       CZynOutlineBaseNode& node) const;
    struct Reading;
    bool ReadOn(const CZynEditText& text, CZynOutlineNode* root, CZynOutlineChanges& changes, size_t count);
    static void TakeTree(Reading& reading, CZynOutlineNode* root, CZynOutlineChanges& changes);
    // For these children of the parent.
    void ReplaceNodes(std::u16string_view text, int offset, const Scan& scan, size_t firstBlock,
                      CZynOutlineNode* parent, size_t firstChild, size_t endChild, CZynOutlineChanges& changes) const;
    void UpdateFirstChars();

    std::array<bool, 128> m_firstChars{}; // of all that is looked for
    std::unique_ptr<Reading> m_pReading;
};
