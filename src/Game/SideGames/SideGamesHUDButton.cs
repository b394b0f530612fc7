using System.Numerics;
using Quillfern.Engine;
using Quillfern.Engine.Drawing;
using Quillfern.Engine.Input;
using Quillfern.Engine.Motion;
using Quillfern.Engine.Ui;
using Quillfern.Game.Core.Events;
using Quillfern.Game.Core.Player;
using Quillfern.Game.Hud.Places;
using Quillfern.Game.Ui;

namespace Quillfern.Game.SideGames;

/// <summary>The tent on the knoll: a press lets its games come out beside it, a press elsewhere shuts it.</summary>
public sealed class SideGamesHUDButton : VillageButton
{
    private const float TILE = 190, GAP = 16, OPEN_SECONDS = 0.33f;

    private readonly Node m_Panel = new() { Active = false, Layer = UiLayers.Popups };
    private readonly Node m_Tiles = new();
    private IDisposable? m_Escape;

    /// <param name="width">Smaller beside a table.</param>
    public SideGamesHUDButton(float width) : base(Thing("tent", width), static () => { })
    {
        Name = "SideGamesButton";
        m_Panel.Add(new Node { Size = new Vector2(9_000), With = { new PointerEvents { Clicked = _ => Shut() } } });
        m_Panel.Add(m_Tiles);
        Add(m_Panel);
    }

    private static IReadOnlyList<SideGame> Games => [.. SideGame.All.Values.Where(static game => game.IsAvailable())];

    protected override void OnClick()
    {
        m_Tiles.Clear();
        var games = Games;
        var width = games.Count * (TILE + GAP) + GAP;
        m_Tiles.Add(new Frame("ui/frame_panel") { Size = new Vector2(width, 250) });
        for (var i = 0; i < games.Count; i++) m_Tiles.Add(new Tile(games[i], Shut) { X = (i - (games.Count - 1) / 2f) * (TILE + GAP) });
        m_Panel.Active = true;
        m_Escape ??= Stage.Current.Keyboard.OnEscape(Shut);
        m_Tiles.Position = new Vector2(84 + width / 2, 70);
        m_Tiles.Scale = new Vector2(0.6f);
        m_Tiles.TweenScale(1, OPEN_SECONDS, Ease.OutBack);
    }

    protected override void OnEnable()
    {
        base.OnEnable();
        TimeEvents.OnSecondPassed += Refresh;
        PopupEvents.OnPopupOpened += Shut;
        Refresh();
    }

    protected override void OnDisable()
    {
        TimeEvents.OnSecondPassed -= Refresh;
        PopupEvents.OnPopupOpened -= Shut;
        Shut();
        base.OnDisable();
    }

    private void Shut(BasePopup popup) => Shut();

    private void Shut()
    {
        m_Panel.Active = false;
        m_Escape?.Dispose();
        m_Escape = null;
    }

    private void Refresh()
    {
        var news = Games.Select(static game => game.News()).FirstOrDefault(static words => !words.IsEmpty);
        IsFree = Calls = !news.IsEmpty;
        Plate = news.IsEmpty ? Text.Key("SIDE_GAMES") : news;
    }

    /// <summary>One of the games, with a lock and its level as long as it is closed.</summary>
    private sealed class Tile : Pressable
    {
        private readonly SideGame m_Game;
        private readonly Action m_Shut;

        public Tile(SideGame game, Action shut)
        {
            (m_Game, m_Shut, Name, Size) = (game, shut, $"SideGame_{game.Picture}", new Vector2(TILE, 218));
            var isClosed = UserManager.Instance.Information.Level < game.Level();
            Add(new Image(game.Picture, 130) { Y = 26, Grey = isClosed ? 1 : 0 });
            Add(new Label(game.Name, TextLook.Gold, 26) { Y = -76, MaxWidth = TILE - 16 });
            if (!isClosed) return;
            Add(new Frame("ui/label") { Size = new Vector2(104, 52), Y = 26, Content = { new Image("icons/lock", 40) { X = -22 }, new Label($"{game.Level()}", TextLook.Light, 30) { X = 20 } } });
        }

        protected override void OnPress()
        {
            m_Shut();
            m_Game.Open();
        }
    }
}
