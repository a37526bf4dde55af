"""Buttons, put together from plates, captions and icons. Screens only name them; every one can be had in any size."""
import widgets
from kit import n
from widgets import COLORS, SIDES

DEAD = .45   # opacity of what stands on a plate that is off
INK = 2.5    # reaches over the plate


class Plate:
    """A family of drawn plates: how far a pressed one sinks, and how captions stand on it."""

    def __init__(self, family, sink, color="", size=0, left=9, right=9, anchor="middle"):
        self.family, self.sink, self.size, self.left, self.right, self.anchor = family, sink, size, left, right, anchor
        function, parameters = widgets.PICTURES[self.file(color, "normal")]
        left, top, right, low = function(**parameters).ink()
        self.w, self.h = right - left, low - top
        self.face = self.h - 2 * INK - (sink + 1 if sink else 0)
        self.margins = widgets.margins(self.file(color, "normal"))

    def file(self, color, state):
        return "_".join(part for part in ("button", self.family, color, state) if part)

    def image(self, file, extra=""):
        return f'<image href="../widgets/{file}.svg" width="{n(self.w)}" height="{n(self.h)}"{extra}/>'

    def corner(self, size):
        """Of a square in the middle of the face."""
        return (self.w - size) / 2, INK + (self.face - size) / 2

    def box(self, size):
        x, y = self.corner(size)
        return f'x="{n(x)}" y="{n(y)}" width="{n(size)}" height="{n(size)}"'

    def text(self, name, height=.5, size=None):
        """One line around a height of the face. Small letters need ink all around, or they are lost in the light on the face."""
        size = size or self.size
        look = "label" if size > 21 else "label inked"
        side, x = (" middle", (self.left + self.w - self.right) / 2) if self.anchor == "middle" else ("", self.left)
        return (f'<text id="{name}" class="{look}{side}" style="font-size: {size}px" x="{n(x)}" y="{n(INK+self.face*height+size*.35)}" '
                f'data-width="{n(self.w-self.left-self.right)}">Ready</text>')


class Tab(Plate):
    """It stands on the edge of its panel, and is on or off."""

    def file(self, color, state):
        return "tab_on" if color == "on" else "tab_off"


REGULAR = Plate("regular", 5, "blue", 26)
SMALL = Plate("small", 3, "blue", 17, 7, 7)
WIDE = Plate("wide", 6, "blue", 40, 20, 84, "start")
CENTRED = Plate("wide", 6, "blue", 40, 55, 84)  # for buttons half as wide again as this picture: their word is in the middle
PICTURE = Plate("picture", 4, "blue")
WINDOW = Plate("window", 5, "blue")
PLUS, MINUS = Plate("plus", 3), Plate("minus", 3)
ARROWS = {side: Plate(f"arrow_{side}", 4) for side in SIDES}
TAB = Tab("tab", 0, "", 24, 14, 14)


def clip(plate, kind, states, *body):
    size = f'viewBox="0 0 {n(plate.w)} {n(plate.h)}" width="{n(plate.w)}" height="{n(plate.h)}"'
    corners = f' data-stretch="{plate.margins}"' if plate.margins else ""
    return (f'<?xml-stylesheet type="text/css" href="../../clips/clips.css"?>\n<svg xmlns="http://www.w3.org/2000/svg" {size}{corners} '
            f'data-class="{kind}"{states}>\n' + "".join(line + "\n" for line in body if line) + "</svg>\n")


def frames(plate, files):
    """One plate for each state; browsers show the first."""
    return "\n".join(plate.image(file, f' data-on="{state}"' + ' display="none"' * (i > 0)) for i, (state, file) in enumerate(files.items()))


def states_of(files):
    return f' data-states="{" ".join(files)}"'


# ---- found by the touch dispatch: a plate for each colour, and overlays for what happens to it

def dispatched(plate, colors, face=""):
    def plates(name, state, extra=' display="none"'):
        files = {color: plate.file(color, state) for color in colors}
        return f'<g id="{name}"{states_of(files)}{extra}>\n{frames(plate, files)}\n</g>' if len(files) > 1 else plate.image(files[colors[0]], f' id="{name}"{extra}')
    return clip(plate, "KrButton", "", plates("mcBackground", "normal", ""), plates("mouseOverEffect", "over"), plates("selectedEffect", "pressed"),
                plate.image(plate.file(colors[0], "disabled"), ' id="disabledEffect" display="none"'), face,
                f'<rect id="mouseHitArea" width="{n(plate.w)}" height="{n(plate.h)}" fill="#000" fill-opacity="0"/>')


def picture_place(plate, size, icon=None):
    """Where the program puts a picture; an icon stands there from the start."""
    inside = f'<image href="../widgets/{icon}.svg" {plate.box(size)}/>' if icon else ""
    return f'<rect id="pictureSizer" {plate.box(size)} fill="none"/>\n<g id="pictureHolder">{inside}</g>'


# ---- listening for themselves: a frame for each state, and what stands on the plate moves along

def listening(plate, color="", icon=None, content=0, title=None, subtitle=None, selected=None, lock=0):
    files = {state: plate.file(color, look) for state, look in dict(up="normal", hit="pressed", disabled="disabled").items()}
    if selected:
        files["selected"] = plate.file(selected, "normal")
    moved = lambda y=0: f'data-keys="hit y={n(y+plate.sink)}; disabled y={n(y)} alpha={DEAD}{"; selected alpha=1" * bool(selected)}"'
    x, y = plate.corner(content)
    return clip(plate, "KrBasicSelectable" if selected else "KrBasicButton", states_of(files), frames(plate, files),
                icon and f'<image href="../widgets/{icon}.svg" {plate.box(content)} {moved(y)}/>',
                content and not icon and f'<rect id="contentSizer" {plate.box(content)} fill="none"/>\n<g id="contentPlaceHolder" transform="translate({n(x)} {n(y)})" {moved(y)}/>',
                title and plate.text("txtTitle", *title) + f'\n<g id="txtPlaceHolder" {moved()}/>',
                subtitle and plate.text("txtSubTitle", *subtitle) + f'\n<g id="txtSubPlaceHolder" {moved()}/>',
                lock and f'<image id="mcLocked" href="../widgets/icon_lock.svg" {plate.box(lock)} display="none"/>')


LINE, UPPER, LOWER = (.5,), (.31, 21), (.77, 15)   # the height on the face, and the size where it isn't the plate's own
ICONS = dict(back=("steel", "back2"), close=("red", "cancel"), yes=("green", "V"), no=("red", "cancel"), settings=("steel", "options"), info=("blue", "info"), edit=("steel", "edit"))


def files():
    yield "KrButton", dispatched(REGULAR, COLORS, REGULAR.text("txtButtonName"))
    yield "KrButton_picture", dispatched(PICTURE, ("steel", *COLORS), picture_place(PICTURE, 36))
    yield "KrButton_window", dispatched(WINDOW, ("steel", *COLORS), picture_place(WINDOW, 50))
    yield "KrButton3", dispatched(PICTURE, COLORS, picture_place(PICTURE, 36, "interface_connect"))
    yield "KrButton4", dispatched(PICTURE, COLORS, picture_place(PICTURE, 36, "interface_disconnect"))
    yield "KrButton_plus", dispatched(PLUS, ("",))
    yield "KrButton_arrowLeft", dispatched(ARROWS["left"], ("",))
    yield "KrButton_arrowRight", dispatched(ARROWS["right"], ("",))
    yield "KrButton_scrollerUp", dispatched(ARROWS["up"], ("steel",))
    yield "KrButton_scrollerDown", dispatched(ARROWS["down"], ("steel",))
    for color in COLORS:
        yield f"textButton_{color}", listening(REGULAR, color, title=LINE)
        yield f"twoLineButton_{color}", listening(REGULAR, color, title=UPPER, subtitle=LOWER)
        yield f"smallTextButton_{color}", listening(SMALL, color, title=LINE)
        yield f"wideButton_{color}", listening(WIDE, color, title=LINE)
    for color in ("steel", *COLORS):
        yield f"pictureButton_{color}", listening(PICTURE, color, content=36)
    yield "centredButton", listening(CENTRED, "green", title=LINE)
    for name, (color, icon) in ICONS.items():
        yield f"{name}Button", listening(PICTURE, color, f"interface_{icon}", 36)
    for side, plate in ARROWS.items():
        yield f"{side}Button", listening(plate)
    yield "plusButton", listening(PLUS)
    yield "minusButton", listening(MINUS)
    yield "textChoice", listening(REGULAR, "steel", title=LINE, selected="orange")
    yield "pictureChoice", listening(PICTURE, "steel", content=36, selected="orange")
    yield "tab", listening(TAB, title=(.54,), selected="on", lock=36)
