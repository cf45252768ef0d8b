/*
 * Checks the source text written for descriptors and for event declarations, down to its blanks
 * and its line break.
 */
#include "surface/saving/Declarations.h"

#include <gtest/gtest.h>

TEST(Declarations, DescriptorsTellOnlyWhatTheAncestorDoesNot)
{
    AttributeSet ancestor, own;
    for (auto const* name : { "same", "case", "gone" })
        ancestor.Set(name, "true");
    own.Set("case", "TRUE");
    own.Set("same", "true");
    own.Set("say \"hi\"", "a~b\r\n");
    // "same" is left out because name and value agree, while "case" is written since "TRUE" and
    // "true" count as different. "gone", which only the ancestor has, leaves no trace. In quotes,
    // a tilde is doubled and quotes and line breaks get one in front.
    EXPECT_EQ(WriteDescriptors(own, ancestor),
        " descriptor \"case\" = \"TRUE\"  descriptor \"say ~\"hi~\"\" = \"a~~b~r~n\" ");
    EXPECT_EQ(WriteDescriptors(ancestor, ancestor), "");
}

TEST(Declarations, AnEventIsOneLine)
{
    Argument const reference { "as_key", "string", "", Passing::reference };
    Argument const list { "al_rows", "long", "[10]", Passing::readonly };
    // An event with an id is written without its arguments. The word "type" appears only with a
    // return type.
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
