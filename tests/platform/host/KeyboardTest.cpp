/*
 * Feeds the keyboard the texts of a layout, by key code, and checks which virtual keys and
 * characters come out. SetTexts has to come first, since the look-ups depend on it. Letters and
 * some signs decide the virtual key, while other keys only need one that leads back to them.
 */
#include "platform/host/Keyboard.h"

#include <gtest/gtest.h>

#include "platform/user/Messages.h"

using platform::host::Keyboard;

TEST(KeyboardTest, VirtualKeysFollowTheLettersOfAGermanKeyboard)
{
    Keyboard keyboard;
    // Each entry has the key's code, then its texts: plain, with Shift and, where there is one,
    // the third level, such as @ on Q.
    keyboard.SetTexts({{21, {u'z', u'Z'}}, // where the American keyboard has Y
                       {44, {u'y', u'Y'}},
                       {12, {u'ß', u'?', u'\\'}},
                       {13, {u'´', u'`'}},
                       {26, {u'ü', u'Ü'}},
                       {27, {u'+', u'*', u'~'}},
                       {39, {u'ö', u'Ö'}},
                       {40, {u'ä', u'Ä'}},
                       {53, {u'-', u'_'}},
                       {16, {u'q', u'Q', u'@'}}});
    EXPECT_EQ(keyboard.FindCode(21)->virtualKey, 'Z');
    EXPECT_EQ(keyboard.FindCode(44)->virtualKey, 'Y');
    EXPECT_EQ(keyboard.FindCode(27)->virtualKey, VK_OEM_PLUS);
    EXPECT_EQ(keyboard.FindCode(53)->virtualKey, VK_OEM_MINUS);
    // Every key still has one of its own.
    for (int code : {12, 13, 26, 39, 40})
        EXPECT_EQ(keyboard.FindVirtualKey(keyboard.FindCode(code)->virtualKey)->code, code);
    EXPECT_EQ(keyboard.Text('Q', 0x10, false, false, true, false), u"@");
    EXPECT_EQ(keyboard.Text('Z', 0x15, true, false, false, true), u"z") << "Shift under Caps Lock";
    // Control gives the letter's place in the alphabet: Z is the 26th, 0x1A.
    EXPECT_EQ(keyboard.Text('Z', 0x15, false, true, false, false), u"\x1A");
}

TEST(KeyboardTest, CyrillicLettersKeepTheKeysOfTheLatinOnes)
{
    Keyboard keyboard;
    keyboard.SetTexts({{46, {u'с', u'С'}}, {51, {u'б', u'Б'}}});
    EXPECT_EQ(keyboard.FindCode(46)->virtualKey, 'C');
    EXPECT_EQ(keyboard.Text('C', 0x2E, false, false, false, false), u"с");
    // The control character comes from the virtual key C, the third letter, not from the Cyrillic
    // text.
    EXPECT_EQ(keyboard.Text('C', 0x2E, false, true, false, false), u"\x03");
    EXPECT_EQ(keyboard.FindCode(51)->virtualKey, VK_OEM_COMMA);
}
