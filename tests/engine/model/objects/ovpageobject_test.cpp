/*
 * Checks what page objects have in common: when they may be moved or resized, how locks are
 * exchanged, that copies are independent, and how they are stored and read. PlainObject stands for
 * any object that adds nothing of its own. The storing tests go through the archive of
 * ArchiveTest, either by writing objects and reading them back or by crafting the text of an old
 * or damaged file.
 */
#include "engine/model/objects/ovpageobject.h"

#include "engine/model/objects/plainobject.h"
#include "engine/model/registerpersistfactories.h"
#include "engine/persist/archivefixture.h"
#include "engine/persist/factory.h"
#include "engine/text/textstylecustom.h"
#include "engine/text/textstyleid.h"

namespace {

class PageObjectTest : public ArchiveTest {
protected:
    // Reading an object has to create its text style from what the file says, so the factories are
    // registered before any test loads one.
    void SetUp() override { Ov::registerPersistFactories(); }

    // Wraps the content in an archive and reads one object from it; exceptions of serialize reach
    // the caller. CopiesGoTheirOwnWay needs hasLegacyTextStyle to be still set on the returned
    // object, although a copy drops it.
    PlainObject loaded(const wxString& content) {
        craft(content);
        PlainObject object;
        load([&](persist::ArchiveCursor& archive) { object.serialize(archive); });
        return object;
    }

    /// What every file holds, in the form of old versions.
    const wxString members =
        "<scaleRect><x>1</x><y>2</y><w>3</w><h>4</h></scaleRect>"
        "<text><value>hello</value></text><textAlignment><v>7</v></textAlignment>";
    // The style is kept apart from the members, and needsLayout is in neither, so that a test can
    // leave out either of these required keys.
    const wxString oldStyle = "<textStyle><value>caption</value></textStyle>";
};

}  // namespace

TEST_F(PageObjectTest, OnlyAFreeObjectIsMovable) {
    PlainObject object;
    EXPECT_TRUE(object.isMovable());
    object.setObjectType(Ov::ObjectType::smallPhoto);
    EXPECT_FALSE(object.isMovable());
    object.setObjectType(Ov::ObjectType::free);
    EXPECT_TRUE(object.canMoveFreely());
    EXPECT_TRUE(object.canResizeFreely());
    // A half of a spanned photo can still be moved, as its partner can follow, but it can't be
    // resized on its own.
    object.span = {SpanRecord::right, 1};
    EXPECT_TRUE(object.canMoveFreely());
    EXPECT_FALSE(object.canMoveFreelyUnspanned());
    EXPECT_FALSE(object.canResizeFreely());
}

TEST_F(PageObjectTest, HasEightHandles) {
    using enum Ov::Edges;
    std::set<Ov::Edges> handles;
    const PlainObject object;
    // Edges are bits that can be combined, so counting up to all also tries no edge at all and
    // pairs of opposite edges such as left and right. Those have to be refused.
    for (int edges = 0; edges <= int(all); ++edges) {
        if (object.canResizeWithHandle(Ov::Edges(edges))) handles.insert(Ov::Edges(edges));
    }
    EXPECT_EQ(handles, (std::set<Ov::Edges>{top | left, top, top | right, left, right, bottom | left, bottom,
                                            bottom | right}));
}

TEST_F(PageObjectTest, ExchangesLocksButForTheFont) {
    PlainObject first;
    first.lockMove = first.lockFont = true;
    PlainObject second;
    second.lockText = true;
    // The effects of the second object are locked through its package, while its own lockEffects
    // stays false. After the exchange the first has lockEffects set, because swapLocks passes on
    // whether effects are locked, not why.
    second.effectsLockedByPackage = true;
    first.swapLocks(second);
    EXPECT_FALSE(first.lockMove);
    EXPECT_TRUE(second.lockMove);
    EXPECT_TRUE(first.lockText);
    EXPECT_FALSE(second.lockText);
    EXPECT_TRUE(first.lockFont);
    EXPECT_FALSE(second.lockFont);
    EXPECT_TRUE(first.lockEffects);  // the answer moves, not the flag
    EXPECT_FALSE(second.lockEffects);
    // Unlike swapLocks, copyLocks takes the lock of the font along.
    second.copyLocks(first);
    EXPECT_TRUE(second.lockFont);
}

TEST_F(PageObjectTest, CopiesGoTheirOwnWay) {
    PlainObject object = loaded(members + oldStyle + "<needsLayout>1</needsLayout>");
    object.setTag("Date", "1/2");
    // The copy is made before the tag and the style change and must keep "1/2" and the style that
    // was read. The mark of an old style stays with the object that was loaded.
    const PlainObject before = object;
    EXPECT_TRUE(object.hasLegacyTextStyle);
    EXPECT_FALSE(before.hasLegacyTextStyle);

    object.setTag("Date", "3/4");
    TextStyleDef style;
    style.face = "Old";
    object.setTextStyle(std::make_shared<Ov::TextStyleCustom>(style));
    const PlainObject custom = object;
    // The copy named custom was made with the same style. If both shared it and the face were
    // changed in place, the copy would show "New" as well.
    object.replaceFaces({{"Old", "New"}});
    EXPECT_EQ(before.getTagTable().find("Date")->value, "1/2");
    EXPECT_FALSE(before.getTextStyle().isCustom());
    EXPECT_EQ(custom.getTextStyle().getStyle().face, "Old");
    EXPECT_EQ(object.getTextStyle().getStyle().face, "New");
}

TEST_F(PageObjectTest, StoresItsKeysInOrderAndOnlyTheLocksThatAreSet) {
    PlainObject object({1, 2, 3, 4});
    // The locks are set in another order than they are stored in. The lock for cropping is set
    // too, but isn't among the keys that a plain object writes.
    object.lockFont = object.lockMove = object.lockCrop = true;
    store([&](persist::ArchiveCursor& archive) { object.serialize(archive); });
    std::vector<wxString> keys;
    for (const wxString& line : wxSplit(storedText(), '\n')) {
        // Only lines that begin with an opening tag count, without closing tags and the XML
        // declaration. The name ends at the first '>' or space, which cuts off attributes.
        if (line.StartsWith("<") && !line.StartsWith("</") && !line.StartsWith("<?")) {
            keys.push_back(line.Mid(1).BeforeFirst('>').BeforeFirst(' '));
        }
    }
    EXPECT_EQ(keys, (std::vector<wxString>{"archive", "scaleRect", "text", "textAlignment", "needsLayout",
                                           "styleBase", "tagTable", "isEmbellishment", "isMovable",
                                           "lockMove", "lockFont"}));
}

TEST_F(PageObjectTest, ComesBackAsItWasStored) {
    PlainObject object({1, 2, 3, 4});
    // These characters have a meaning in XML, so they come back only if they are escaped when
    // written and restored when read.
    object.setText("a <b> & c");
    object.setTextAlignment(TextAlignment::centre);
    object.setTextStyle(std::make_shared<Ov::TextStyleId>("para"));
    object.setTag("Date", "24/12");
    object.setEmbellishment(true);
    object.setMovable(false);
    object.needsLayout = true;
    object.lockText = true;
    // The copy has an equal style and tag table. The second object in an archive must come back as
    // completely as the first.
    const PlainObject twin = object;
    store([&](persist::ArchiveCursor& archive) {
        archive.writeObject("one", object);
        archive.writeObject("two", twin);
    });
    PlainObject one, two;
    load([&](persist::ArchiveCursor& archive) {
        archive.readObject("one", one);
        archive.readObject("two", two);
    });
    for (const PlainObject* back : {&one, &two}) {
        EXPECT_EQ(back->getRect(), object.getRect());
        EXPECT_EQ(back->getText(), object.getText());
        EXPECT_EQ(back->getTextAlignment(), TextAlignment::centre);
        // The cast to a reference throws if the style comes back as another type, which fails the
        // test.
        EXPECT_EQ(dynamic_cast<const Ov::TextStyleId&>(back->getTextStyle()).styleID, "para");
        ASSERT_TRUE(back->getTagTable().find("Date"));
        EXPECT_EQ(back->getTagTable().find("Date")->value, "24/12");
        EXPECT_TRUE(back->isEmbellishment());
        EXPECT_FALSE(back->isMovable());
        EXPECT_TRUE(back->needsLayout);
        EXPECT_TRUE(back->lockText);
        EXPECT_FALSE(back->lockMove);
        EXPECT_FALSE(back->hasLegacyTextStyle);
    }
}

TEST_F(PageObjectTest, ReadsOldAndDamagedFiles) {
    const PlainObject object = loaded(members + oldStyle + "<needsLayout>0</needsLayout>");
    EXPECT_EQ(dynamic_cast<const Ov::TextStyleId&>(object.getTextStyle()).styleID, "caption");
    // An alignment of 7 is read as left instead of being kept as an invalid value, and an absent
    // isMovable means that the object is movable.
    EXPECT_EQ(object.getTextAlignment(), TextAlignment::left);
    EXPECT_TRUE(object.isMovable());

    wxString damaged = members;
    // An infinite width would spread through every later calculation of the layout, so reading has
    // to replace it by a finite number.
    damaged.Replace("<w>3</w>", "<w>inf</w>");
    EXPECT_TRUE(std::isfinite(loaded(damaged + oldStyle + "<needsLayout>0</needsLayout>").getRect().w));

    // Other keys may be absent, but a file without needsLayout or without a text style is refused.
    EXPECT_THROW(loaded(members + oldStyle), persist::exception);
    EXPECT_THROW(loaded(members + "<needsLayout>0</needsLayout>"), persist::exception);
}
