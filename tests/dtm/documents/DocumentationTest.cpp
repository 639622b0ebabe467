#include "dtm/documents/Documentation.h"

#include "tests/dtm/documents/WithSchemas.h"

using Documentation = WithSchemas;

TEST_F(Documentation, ListsStandAheadOfVariables) {
    CDocumentation documentation;
    documentation.Initialize(u"Title", u"P", u"Maker", u"1.0", u"today", u"root");
    documentation.AddDocumentVariable(u"first", u"");
    for (const auto* list : {u"A", u"B"}) {
        documentation.PushVariableList(list);
        documentation.AddDocumentVariable(u"inner", u"");
        documentation.PopVariableList();
    }
    documentation.PopVariableList();
    documentation.AddDocumentVariable(u"last", u"");

    const auto document = Valid(documentation.GetXML());
    EXPECT_EQ(Selected(document, u"//@title | //fdt:VersionInformation/@*"), "Title P Maker 1.0 today");
    EXPECT_EQ(Selected(document, u"//@fdt:name"), "root A inner B inner first last");
    EXPECT_EQ(Selected(document, u"/FDT/DocumentVariables/DocumentVariable/@fdt:name"), "first last");
}

TEST_F(Documentation, UnitAndRangesBelongToTheLatestVariable) {
    CDocumentation documentation;
    EXPECT_EQ(documentation.GetXML(), u"");
    EXPECT_EQ(ErrorOf([&] { documentation.AddDocumentVariable(u"", u""); }), ErrorCode::NotInitialized);

    documentation.Initialize({}, {}, {}, {}, {}, {});
    documentation.AddDocumentVariable(u"bare", u"");
    documentation.AddUnit({});
    documentation.AddRange({}, {});
    documentation.AddDocumentVariable(u"Range", u"< 5", StatusFlag::Error);
    documentation.AddRange(u"0", u"10");
    documentation.AddUnit(u"bar");
    documentation.AddRange(u"20", {});
    documentation.PushVariableList(u"next");
    EXPECT_EQ(ErrorOf([&] { documentation.AddUnit(u"bar"); }), ErrorCode::NotInitialized);

    const auto document = Valid(documentation.GetXML());
    EXPECT_EQ(Selected(document, u"//DocumentVariable/*"), "fdt:Unit fdt:Ranges fdt:Ranges");
    EXPECT_EQ(Selected(document, u"//@fdt:statusFlag | //fdt:EnumeratorEntry/@* | //@number"),
              "error 1 bar 20  0 10");
}
