using Quillfern.Engine;
using Quillfern.Engine.Gallery;
using Quillfern.Engine.Ui;
using Quillfern.GameBase.Lobby.Hub;
using Quillfern.GameBase.Ui;

namespace Quillfern.GameBase.Hud.Places;

/// <summary>The gallery's exhibits of the lobby with its buttons.</summary>
public static class PlacesExhibits
{
    public static IReadOnlyList<Exhibit> All { get; } =
    [
        new("HudPlaces", static () => LobbyExhibits.With(Lobby()),
            new ExhibitState("First evening", static node =>
            {
                foreach (var place in node.Find<BaseHUDButton>().Where(static place => place.Place is not (HudPlace.Notices or HudPlace.LetterBox)))
                    place.Hide();
            }),
            New("New place", HudPlace.Bank, "NEW_VAULT"),
            New("New place at the foot", HudPlace.Blackjack, "NEW_BLACKJACK"),
            new ExhibitState("Long words", static node =>
            {
                foreach (var place in node.Find<VillageButton>()) (place.Plate, place.Waiting) = ("Kostenlose Runde", 112);
            })),
    ];

    /// <summary>A button appears, and Mr Halvestra says a few words about it.</summary>
    private static ExhibitState New(string name, HudPlace which, string words) => new(name, node => node.AddComponent(new RunOnStart(() =>
    {
        node.Find<BaseHUDButton>().Single(place => place.Place == which).DropIn();
        // Only after two frames does the lobby know whether Mr Halvestra has room in it.
        node.ActionOnEndOfFrames(() => node.Find<LobbyHub>().Single().BalloonFor(which)?.Show(Text.Key(words)), 2);
    })));

    private static IReadOnlyList<BaseHUDButton> Lobby() =>
    [
        new VillageButton(VillageButton.Thing("wheel", 170), Nothing) { Place = HudPlace.Wheel, Plate = Text.Key("SPIN_NOW"), IsFree = true, Calls = true },
        new VillageButton(VillageButton.Thing("bank", 152), Nothing) { Place = HudPlace.Bank, Plate = Amounts.Percent(76) },
        new VillageButton(VillageButton.Thing("cart", 166), Nothing) { Place = HudPlace.Cart, Plate = Times.FormatTimeDays(41_048) },
        new VillageButton(VillageButton.Thing("notices", 172), Nothing) { Place = HudPlace.Notices, Plate = "3 / 7", Waiting = 2 },
        new VillageButton(VillageButton.Thing("tent", 156), Nothing) { Place = HudPlace.Tent, Plate = Text.Key("FREE"), IsFree = true },
        new LetterBoxButton(Nothing) { Place = HudPlace.LetterBox, Plate = Text.Key("NEWS"), IsFree = true, HasNews = true },
        Foot(HudPlace.Club, "icons/club", "Hedge Club", 12),
        Foot(HudPlace.Blackjack, "icons/blackjack", "Blackjack", 0),
        new RoundHUDButton("icons/friends", Nothing) { Place = HudPlace.Friends, People = 4 },
    ];

    private static FootButton Foot(HudPlace place, string picture, string title, int people)
    {
        var button = new FootButton(new Image(picture, 100), title, Nothing)
        { Place = place, People = people, Words = Text.Key("X_OF_Y_TABLES", ("AMOUNT", "1"), ("ALL", "3")) };
        if (people > 0) button.ShowProgress(40, 64, 100);
        return button;
    }

    private static void Nothing() { }
}
