using System.Collections;
using System.Numerics;
using Quillfern.Engine;
using Quillfern.Engine.Ui;
using Quillfern.Game.Gallery;
using Quillfern.Game.Poker.Table;
using Quillfern.Game.Promotions;
using Quillfern.GameBase.Core.Events;
using Quillfern.GameBase.Core.Scenes;
using Quillfern.GameBase.Core.Storage;
using Quillfern.GameBase.Hud.Menu;
using Quillfern.GameBase.Hud.Places;
using Quillfern.GameBase.Lobby.Hub;
using Quillfern.GameBase.Tables.View;
using Quillfern.GameBase.Ui;

namespace Quillfern.Game.Tests.Hud;

public sealed class PlacesTests : StageTest
{
    private const string KNOWN = "knownPlaces";

    private static readonly HudPlace[] m_Village = [HudPlace.Wheel, HudPlace.Bank, HudPlace.Cart, HudPlace.Notices, HudPlace.Tent];

    [Theory]
    [InlineData("HudPlaces", 1280, 720)]
    [InlineData("HudPlaces", 1024, 768)]
    [InlineData("HudPlaces", 1920, 1200)]
    [InlineData("HudPlaces", 2560, 1080)]
    [InlineData("TablePlaces", 1280, 720)]
    [InlineData("TablePlaces", 1024, 768)]
    [InlineData("MissionsAtTable", 1280, 720)]
    public void Each_button_in_the_lobby_can_be_pressed_on_its_picture_and_on_its_label(string exhibit, int width, int height)
    {
        Stage.Resize(width, height);
        foreach (var place in Show(exhibit).Where(static place => place.IsActiveInTree))
            foreach (var spot in (ReadOnlySpan<Vector2>)[Vector2.Zero, m_Village.Contains(place.Place) ? new(30, 80) : new(12, 12)])
                Assert.True(Holds(place, Stage.At(place.ToWorld(spot))), $"{place.Place} at {spot} meets {Stage.At(place.ToWorld(spot))}");
    }

    [Fact]
    public void Only_one_calling_button_in_the_lobby_is_lit_and_none_under_a_popup()
    {
        var places = Show("HudPlaces");
        foreach (var place in places) place.Calls = true;
        Assert.Equal("Wheel", Lit());
        places.Single(static place => place.Place == HudPlace.Wheel).Hide();
        Assert.Equal("Bank", Lit());
        PopupManager.Instance.Show<HamburgerPopup>();
        Assert.Equal("", Lit());
        PopupManager.Instance.Hide<HamburgerPopup>();
        Assert.Equal("Bank", Lit());

        string Lit()
        {
            Stage.Step();
            return string.Join(' ', places.Where(static place => place.Find("CallingLight") is { IsActiveInTree: true }).Select(static place => place.Place));
        }
    }

    [Fact]
    public void New_buttons_appear_in_the_lobby_one_by_one_when_no_popup_is_open()
    {
        var places = Show("HudPlaces/First evening");
        LoadEvents.OnMainFadeOutCompleted.Raise();
        var (bank, wheel) = (places.Single(static place => place.Place == HudPlace.Bank), places.Single(static place => place.Place == HudPlace.Wheel));
        PopupManager.Instance.Show<HamburgerPopup>();
        bank.Show();
        wheel.Show();
        Wait(3);
        Assert.Equal((0, 0), (wheel.Alpha, bank.Alpha));
        PopupManager.Instance.Hide<HamburgerPopup>();
        Wait(2);
        Assert.Equal((1, 0), (wheel.Alpha, bank.Alpha));
        Wait(7);
        Assert.Equal((1, 1), (wheel.Alpha, bank.Alpha));

        places[0].Parent!.Parent!.DestroyNow();
        Assert.All(Show("HudPlaces/First evening", SaveAndLoadProxy.Instance.Load(KNOWN)), static place => place.Show());
        Stage.Step();
        var seen = Stage.Root.Find<VillageButton>().Where(static place => place is { Alpha: 1 } and not LetterBoxButton);
        Assert.Equal(["Bank", "Notices", "Wheel"], seen.Select(static place => $"{place.Place}").Order());
    }

    [Fact]
    public void A_new_button_comes_when_the_words_about_the_one_before_have_been_said_once()
    {
        LaterPlace[] places = [new() { Place = HudPlace.Tent, Greeting = "A tent" }, new() { Place = HudPlace.Club, Greeting = "A club" }];
        _ = SceneLoadManager.Instance;
        _ = Exhibits.All.Single(static exhibit => exhibit.Name == "LobbyHub").Build();
        Stage.Root.Add(new LobbyHub(places));
        LoadEvents.OnMainFadeOutCompleted.Raise();
        Wait(1);
        foreach (var place in places) place.Show();
        Wait(5);
        Assert.Equal((1, 0), (places[0].Alpha, places[1].Alpha));
        Wait(4);
        Assert.Equal((1, 1), (places[0].Alpha, places[1].Alpha));
        Assert.DoesNotContain(Stage.Root.Find<Label>(), static label => label is { IsActiveInTree: true, Shown: "A tent" });
    }

    [Fact]
    public void A_button_that_was_hidden_at_first_appears_gradually()
    {
        var later = new LaterPlace { Place = HudPlace.Club };
        Stage.Root.Add(new Village([later], static _ => new object[0].GetEnumerator()));
        Wait(1);
        later.Show();
        Stage.Step();
        Assert.Equal(0, later.Alpha);
    }

    [Theory]
    [InlineData("reads it")]
    [InlineData("presses the button")]
    [InlineData("comes there by the news")]
    public void The_greeting_of_a_new_button_is_repeated_until_the_player_knows_the_place(string how)
    {
        var said = new List<PassingWords>();
        _ = VisitedPlaces.Instance;
        _ = SceneLoadManager.Instance;
        LoadEvents.OnMainFadeOutCompleted.Raise();
        var lobby = Enter();
        Wait(1);
        lobby.Find<LaterPlace>().Single().Show();
        Wait(3);
        Assert.Single(said);
        // The player leaves the lobby before the words appear, and comes back later.
        lobby.DestroyNow();
        lobby = Enter();
        lobby.Find<LaterPlace>().Single().Show();
        Wait(1);
        Assert.Equal(2, said.Count);
        Assert.True(said[^1].IsTrue!());
        if (how == "reads it") said[^1].Said?.Invoke();
        else if (how == "presses the button") lobby.Find<LaterPlace>().Single().Press();
        else PopupManager.Instance.Show<ClubHouse>();
        Assert.Equal(how == "reads it", said[^1].IsTrue!());
        lobby.DestroyNow();
        PopupManager.Instance.Hide<ClubHouse>();
        Enter().Find<LaterPlace>().Single().Show();
        Wait(3);
        Assert.Equal(2, said.Count);

        Village Enter()
        {
            var village = new Village([new LaterPlace { Place = HudPlace.Club, Greeting = "A club" }], Greet);
            Stage.Root.Add(village);
            return village;
        }

        IEnumerator Greet(PassingWords words)
        {
            said.Add(words);
            yield return new Until(static () => false);
        }
    }

    [Theory]
    [InlineData("New place")]
    [InlineData("New place at the foot")]
    public void In_a_very_tall_window_the_words_about_a_new_button_cover_no_other(string state)
    {
        Stage.Resize(800, 1200);
        var places = Show($"HudPlaces/{state}");
        var words = Stage.Root.Find<TipBalloon>().Single(static balloon => balloon.IsAnimating);
        Assert.All(places.Where(static place => m_Village.Contains(place.Place)), place =>
            Assert.InRange(words.WorldPosition.Y, place.Box.In(place.World).Top - 10, float.MaxValue));
    }

    [Fact]
    public void In_tall_windows_the_buttons_leave_no_gap_for_a_hidden_one()
    {
        Stage.Resize(1024, 768);
        var places = Show("HudPlaces").Where(static place => m_Village.Contains(place.Place) || place.Place == HudPlace.LetterBox).ToArray();
        places[1].Hide();
        Stage.Step();
        var steps = places.Where(static place => place.Active).Select(static place => place.X).Order().ToArray();
        Assert.Equal(-steps[0], steps[^1], 1);
        Assert.All(steps.Zip(steps.Skip(1)), pair => Assert.Equal(steps[1] - steps[0], pair.Second - pair.First, 1));
    }

    [Theory]
    [InlineData(1024, 768)]
    [InlineData(1200, 751)]
    [InlineData(1200, 800)]
    [InlineData(800, 1200)]
    [InlineData(1920, 1080)]
    [InlineData(3440, 1440)]
    public void The_cart_beside_a_table_covers_no_player_and_its_list_covers_no_open_cards(int width, int height)
    {
        Stage.Resize(width, height);
        var places = Show("DealsAtTable/Four");
        // The table cards are still being turned over.
        Wait(1);
        var table = Stage.Root.Find<PokerGame>().First();
        var cart = places.OfType<DealButton>().Single();
        Node[] parts = [cart.Find<Image>().First(static image => image.Picture?.Name == "village/cart"), cart.Find<Frame>().First()];
        Node[] others = [.. places.OfType<RoundHUDButton>().SelectMany(static place => place.Find<RoundButton>()), .. PanelsOf(table)];
        Assert.Equal(4 + 9, others.Length);
        Assert.All(parts, part => Assert.All(others, other => Assert.False(Touch(part, other), $"{part} lies on {other}.")));

        var list = cart.Find<PlaceTiles>().Single().Find<Frame>().First();
        Node[] open = [.. table.Find<PokerCardView>().Where(static card => card is { IsActiveInTree: true, IsFaceUp: true })];
        Assert.Equal(3 + 2, open.Length);
        Assert.All([.. open, .. PanelsOf(table.Find<PokerUserView>().Single())], part => Assert.False(Touch(list, part), $"The list lies on {part}."));

        static IEnumerable<Node> PanelsOf(Node seats) => seats.Find<Frame>().Where(static frame => frame.Picture.Name == "ui/seat_panel");

        static bool Touch(Node one, Node other)
        {
            var (a, b) = (one.Box.In(one.World), other.Box.In(other.World));
            return a.Left < b.Right && b.Left < a.Right && a.Bottom < b.Top && b.Bottom < a.Top;
        }
    }

    [Fact]
    public void At_tables_in_tall_windows_the_dog_takes_the_place_of_the_tent()
    {
        Stage.Resize(900, 1200);
        LaterPlace bank = new() { Place = HudPlace.Bank }, board = new() { Place = HudPlace.Notices };
        LaterPlace tent = new() { Place = HudPlace.Tent }, dog = new() { Place = HudPlace.Dog };
        Stage.Root.Add(new TablePlaces([bank, board, tent, dog], static () => false));
        foreach (var place in (LaterPlace[])[bank, board, tent]) place.Show();
        Wait(0.1f);
        Assert.Equal((true, 1), (tent.Interactable, tent.Alpha));
        var last = tent.X;
        dog.Show();
        Wait(0.1f);
        Assert.Equal((true, 1, last), (dog.Interactable, dog.Alpha, dog.X));
        Assert.Equal((false, 0), (tent.Interactable, tent.Alpha));
    }

    /// <param name="known">
    /// The places that the player knows already, as they are saved; null for none. They are saved after the exhibit is built, since
    /// building it deletes them.
    /// </param>
    private BaseHUDButton[] Show(string name, string? known = null)
    {
        var exhibit = Exhibits.All.Single(exhibit => exhibit.Name == name.Split('/')[0]);
        var node = exhibit.Build();
        if (known is not null) SaveAndLoadProxy.Instance.Save(KNOWN, known);
        exhibit.States.SingleOrDefault(state => name.EndsWith('/' + state.Name))?.Show(node);
        Stage.Root.Insert(0, node);
        Wait(1);
        return [.. node.Find<BaseHUDButton>().OrderBy(static place => place.Place)];
    }

    private static bool Holds(Node place, Node? met)
    {
        for (; met is not null; met = met.Parent)
            if (met == place) return true;
        return false;
    }

    private sealed class LaterPlace : BaseHUDButton
    {
        protected override void OnCreate() => Hide();
        protected override void OnClick() { }
    }

    private sealed class ClubHouse : BasePopup, IInsidePlace
    {
        public HudPlace Inside => HudPlace.Club;
        protected override Node Build() => new();
    }
}
