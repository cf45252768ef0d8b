#include "surface/saving/Declarations.h"
#include "surface/saving/AttributeLine.h"

#include <gtest/gtest.h>

TEST(Declarations, DescriptorsTellOnlyWhatTheAncestorDoesNot)
{
    AttributeSet ancestor, own;
    for (auto const* name : { "same", "case", "gone" })
        ancestor.Set(name, "true");
    own.Set("case", "TRUE");
    own.Set("same", "true");
    own.Set("say \"hi\"", "a~b\r\n");
    EXPECT_EQ(WriteDescriptors(own, ancestor),
        " descriptor \"case\" = \"TRUE\"  descriptor \"say ~\"hi~\"\" = \"a~~b~r~n\" ");
    EXPECT_EQ(WriteDescriptors(ancestor, ancestor), "");
}

TEST(Declarations, AnEventIsOneLine)
{
    Argument const reference { "as_key", "string", "", Passing::reference };
    Argument const list { "al_rows", "long", "[10]", Passing::readonly };
    struct {
        ScriptPrototype event;
        char const* line;
    } const cases[] = {
        { { .name = "clicked", .arguments = { reference }, .eventId = "kvm_bnclicked" },
            "event clicked kvm_bnclicked" },
        { { .name = "ue_go" }, "event ue_go ( )" },
        { { .name = "ue_go", .returnType = "long", .arguments = { reference, list, { "x", "any" } } },
            "event type long ue_go ( ref string as_key,  readonly long al_rows[10],  any x )" },
        { { .name = "ue_go", .throws = { "e_a", "e_b" }, .external = true },
            "event ue_go ( ) throws e_a,e_b External" },
        { { .name = "ue_go", .external = true }, "event ue_go ( ) External" },
    };
    for (auto const& c : cases)
        EXPECT_EQ(WriteEventDeclaration(c.event), std::string(c.line) + "\r\n");
}

TEST(AttributeLine, ADefaultWritesNothingUnlessAsked)
{
    std::string text;
    auto const write = [&](bool always) {
        FormatColorAttribute({ text, "long BackColor", "", always }, 0x40000000);
        FormatColorAttribute({ text, "TextColor", "Values.", always }, 0);
        FormatFillPattern({ text, "FillPattern", "", always }, 7);
        FormatBoolean({ text, "Italic", "", always }, true, true);
        FormatCharSet({ text, "FontCharSet", "", always }, 1);
        FormatFontFamily({ text, "FontFamily", "", always }, 0x03);
        FormatPitch({ text, "FontPitch", "", always }, 0x20);
        FormatInteger({ text, "Weight", "", always }, 0);
        FormatQuotedString({ text, "Label", "", always }, "");
        FormatAlignment({ text, "Alignment", "", always }, 2, 2);
    };
    write(false);
    EXPECT_EQ(text, "");
    write(true);
    EXPECT_EQ(text,
        "long BackColor=1073741824\r\nValues.TextColor=0\r\nFillPattern=solid!\r\nItalic=true\r\n"
        "FontCharSet=DefaultCharSet!\r\nFontFamily=AnyFont!\r\nFontPitch=Default!\r\nWeight=0\r\nLabel="
        "\"\"\r\n"
        "Alignment=Right!\r\n");

    text.clear();
    FormatColorAttribute({ text, "InputFieldBackColor" }, 0x20000000);
    FormatFillPattern({ text, "FillPattern" }, 6);
    FormatCharSet({ text, "FontCharSet" }, 99);
    FormatFontFamily({ text, "FontFamily" }, 0x52);
    FormatPitch({ text, "FontPitch" }, 0x52);
    FormatQuotedString({ text, "Label" }, "\"~");
    FormatAlignment({ text, "Alignment" }, 1);
    EXPECT_EQ(text,
        "InputFieldBackColor=536870912\r\nFillPattern=diamond!\r\nFontCharSet=DefaultCharSet!\r\n"
        "FontFamily=Decorative!\r\nFontPitch=Variable!\r\nLabel=\"~\"~~\"\r\nAlignment=Center!\r\n");
}
