/*
 * Checks how a picture placeholder takes over a photo's geometry, what it draws for several kinds
 * of slot, which objects it may change places with, and how it is stored and read. Drawing goes to
 * a renderer that appends a word per call to one string, so the calls and their order are compared
 * together. For content of old files, the fixture first stores the base class's part of a
 * placeholder and keeps that text; a test then supplies the remaining elements, and both are
 * loaded as one object.
 */
#include "engine/model/objects/pictureplaceholder.h"

#include "engine/model/objects/logo.h"
#include "engine/model/objects/plainobject.h"
#include "engine/model/recordingrenderer.h"
#include "engine/model/registerpersistfactories.h"
#include "engine/persist/archivefixture.h"

using Ov::PageObjects::PicturePlaceHolder;

namespace {

// The overrides reduce a call to a word with a trailing space, so "fill outline " means a fill
// followed by an outline. Text also keeps its position, because the hints are checked for where
// they stand.
class ShapeRenderer : public RecordingRenderer {
public:
    void fillPolygon(const ShapePath&, const OvColour&, double, double, const Ov::ImageMask*,
                     const Clip&) override {
        drawn += "fill ";
    }
    void drawPolygon(const ShapePath&, double, const Clip&) override { drawn += "outline "; }
    void drawObjectFrame(const OvPageObject&, double, const Clip&) override { drawn += "frame "; }
    void drawObjectOverlay(const OvPageObject&, const Ov::DrawOptions&) override { drawn += "warning "; }
    void drawText(const wxString& text, double x, double y, bool) override {
        drawn += wxString::Format("%s@%g,%g ", text, x, y);
    }
    wxString drawn;
};

class PlaceholderTest : public ArchiveTest {
protected:
    void SetUp() override {
        Ov::registerPersistFactories();
        // The qualified call bypasses the virtual override, so just the base class's members are
        // written. Cutting the first two lines and everything from the last '<' then leaves these
        // members without what encloses them.
        store(
            [&](persist::ArchiveCursor& archive) { PicturePlaceHolder().OvPageObject::serialize(archive); });
        m_baseMembers = storedText().AfterFirst('\n').AfterFirst('\n').BeforeLast('<');
    }
    // Puts the stored base members in front of the given elements. Without them a load could fail
    // on the base part, and the tests that expect an exception would prove nothing about the
    // content.
    PicturePlaceHolder loaded(const wxString& content) {
        craft(m_baseMembers + content);
        PicturePlaceHolder placeholder;
        load([&](persist::ArchiveCursor& archive) { placeholder.serialize(archive); });
        return placeholder;
    }

private:
    wxString m_baseMembers;
};

}  // namespace

TEST_F(PlaceholderTest, TakesAPhotosPlaceWithoutItsQuarterTurns) {
    // 93 is a quarter turn and 3 degrees: the 100 by 50 box turns about its centre (60, 35) into
    // 50 by 100 at (35, -15). 87 is nearest to the same quarter turn, 3 degrees short, which
    // leaves 357. 2 keeps the box as it is.
    const struct {
        double rotation;
        OvRect rect;
        double fine;
    } cases[] = {{93, {35, -15, 50, 100}, 3}, {87, {35, -15, 50, 100}, 357}, {2, {10, 10, 100, 50}, 2}};
    for (const auto& c : cases) {
        PlainObject photo({10, 10, 100, 50});
        photo.setQuarterRotation(c.rotation);
        photo.frame = Ov::FrameType(OvColour(1, 2, 3), 4);
        const PicturePlaceHolder placeholder(photo, Ov::ObjectType::free);
        EXPECT_EQ(placeholder.getRect(), c.rect) << c.rotation;
        EXPECT_EQ(placeholder.getFineRotation(), c.fine);
        EXPECT_EQ(placeholder.getQuarterRotation(), 0);
        EXPECT_EQ(placeholder.getFrameType(), photo.frame);
    }
}

TEST_F(PlaceholderTest, DrawsWhatItsSlotAsksFor) {
    // The x of 30 is the middle of the box, 10 + 40 / 2, and the three lines are 10 apart.
    const wxString hints = "Drag@30,5 Photo@30,15 Here@30,25 ";
    const std::pair<Ov::ObjectType, wxString> cases[] = {{Ov::ObjectType::free, "fill outline " + hints},
                                                         {Ov::ObjectType::fixed, "fill outline " + hints},
                                                         {Ov::ObjectType::day, ""},
                                                         {Ov::ObjectType::smallPhoto, "outline "},
                                                         {Ov::ObjectType::emptyCell, ""}};
    for (const auto& [type, drawn] : cases) {
        const PicturePlaceHolder placeholder({10, 10, 40, 20}, type);
        ShapeRenderer renderer;
        placeholder.drawBackgroundLayer(renderer, {.showHints = true});
        EXPECT_EQ(renderer.drawn, drawn) << int(type);
        // The same renderer goes on collecting, so an unchanged string means that draw added
        // nothing.
        placeholder.draw(renderer, {.showHints = true});
        EXPECT_EQ(renderer.drawn, drawn) << "it would lie over the photos on it";
    }
    PicturePlaceHolder framed({10, 10, 40, 20}, Ov::ObjectType::day);
    framed.setFrameType(Ov::FrameType(OvColour(), 1));
    framed.fileName = "beach.jpg";
    ShapeRenderer renderer;
    framed.drawBackgroundLayer(renderer, {});
    framed.draw(renderer, {.showWarnings = true});
    EXPECT_EQ(renderer.drawn, "fill frame warning ");
}

TEST_F(PlaceholderTest, SwapsWithPhotosAndItsLike) {
    const PicturePlaceHolder placeholder;
    EXPECT_TRUE(placeholder.canSwapWith(PicturePlaceHolder()));
    EXPECT_TRUE(placeholder.canSwapWith(OvPicture()));
    EXPECT_FALSE(placeholder.canSwapWith(Ov::PageObjects::Logo()));
}

TEST_F(PlaceholderTest, ComesBackAsItWasStored) {
    PicturePlaceHolder placeholder({1, 2, 30, 40}, Ov::ObjectType::smallPhoto);
    placeholder.setFineRotation(12.5);
    placeholder.setFrameType(Ov::FrameType("pkg://Frames/oval"));
    placeholder.setBackground(true);
    // The angle brackets come back intact only if they are escaped in the stored markup.
    placeholder.fileName = "<me>.jpg";
    placeholder.lockReplaceMode = true;
    store([&](persist::ArchiveCursor& archive) { archive.writeObject("it", placeholder); });
    PicturePlaceHolder back;
    load([&](persist::ArchiveCursor& archive) { archive.readObject("it", back); });
    EXPECT_EQ(back.getFineRotation(), 12.5);
    EXPECT_EQ(back.getFrameType(), placeholder.getFrameType());
    EXPECT_TRUE(back.isBackground());
    EXPECT_EQ(back.fileName, "<me>.jpg");
    EXPECT_EQ(back.getObjectType(), Ov::ObjectType::smallPhoto);
    EXPECT_FALSE(back.isMovable());
    EXPECT_TRUE(back.lockReplaceMode);
}

// Type 2 needs a framePath, and a bare name there gets the package prefix; type 7 loads as no
// frame. A missing type, or type 2 without its path, throws instead of giving a frameless
// placeholder.
TEST_F(PlaceholderTest, ReadsFramesOfOldFiles) {
    EXPECT_EQ(loaded("<frameType>2</frameType><framePath>Oval</framePath>").getFrameType().path,
              "pkg://StandardFrames1/Oval");
    EXPECT_FALSE(loaded("<frameType>7</frameType>").hasFrame());
    EXPECT_THROW(loaded(""), persist::exception);
    EXPECT_THROW(loaded("<frameType>2</frameType>"), persist::exception);
}
