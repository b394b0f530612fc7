using System.Numerics;
using Quillfern.Engine;
using Quillfern.Engine.Drawing;
using Quillfern.Engine.Ui;
using Quillfern.GameBase;
using Quillfern.GameBase.Core.Events;
using Quillfern.GameBase.Core.Player;
using Quillfern.GameBase.Hud.Places;
using Quillfern.GameBase.Tables.View;
using Quillfern.GameBase.Ui;

namespace Quillfern.Game.SideGames;

/// <summary>The tent in the village. A press opens tiles with its games, a press elsewhere closes them.</summary>
public sealed class SideGamesHUDButton : VillageButton
{
    /// <summary>The middle of the tent, counted from its foot.</summary>
    private static readonly Vector2 m_Door = new(0, 50);

    private readonly PlaceTiles m_Tiles = new();

    /// <summary>How far a game had gone on by itself when the plate was last updated. Empty if none was running.</summary>
    private string m_Progress = "";

    /// <param name="width">The width of the picture, which is smaller beside a table.</param>
    public SideGamesHUDButton(float width) : base(Thing("tent", width), static () => { })
    {
        Name = "SideGamesButton";
        Add(m_Tiles);
    }

    /// <summary>The games in the tent, including those that don't exist for this player.</summary>
    public IEnumerable<SideGame> All { get; init; } = SideGame.All.Values;

    /// <summary>Shows a win at the tent on the screen and lets it fly from there, because the player has closed the game.</summary>
    internal static void Pay(Reward won)
    {
        if (Stage.Current.Root.Find<SideGamesHUDButton>().FirstOrDefault(static one => one.IsActiveInTree) is not { } tent)
        {
            won.Fly();
            return;
        }
        (won with { From = Stage.Current.Root.ToLocal(tent.WorldPosition) + m_Door }).Fly();
        var amount = new RewardTextAnimation(Text.Marked("+" + Amounts.ShortFormatNumberRichText(won.Amount, 1_000)), 44) { Position = m_Door };
        tent.Add(amount);
        amount.Animate();
    }

    private IReadOnlyList<SideGame> Games => [.. All.Where(static game => game.IsAvailable())];

    protected override void OnClick() => m_Tiles.Open([.. Games.Select(game => new Tile(game, m_Tiles.Shut))]);

    protected override void OnEnable()
    {
        base.OnEnable();
        Hear(TimeEvents.OnSecondPassed, Refresh);
        Refresh();
    }

    private void Refresh()
    {
        var progress = Games.Select(static game => game.Progress()).FirstOrDefault(static words => !words.IsEmpty);
        var news = Games.Select(static game => game.News()).FirstOrDefault(static words => !words.IsEmpty);
        Waiting = Games.Count(static game => game.IsNew);
        IsFree = Calls = progress.IsEmpty && !news.IsEmpty;
        Plate = !progress.IsEmpty ? progress : news.IsEmpty ? Text.Key("SIDE_GAMES") : news;
        if (m_Progress.Length > 0 && !progress.IsEmpty && progress.Value != m_Progress) PulsePlate();
        m_Progress = progress.Value;
    }

    /// <summary>A tile for one of the games. It shows a lock and the required level until the player has reached it.</summary>
    private sealed class Tile : Pressable
    {
        private readonly SideGame m_Game;
        private readonly Action m_Shut;
        private readonly Label m_Words = new("", TextLook.Gold, 22) { MaxWidth = 136 };
        private readonly Fit m_Plate;

        public Tile(SideGame game, Action shut)
        {
            (m_Game, m_Shut, Name, Size) = (game, shut, $"SideGame_{game.Picture}", new Vector2(PlaceTiles.TILE, 218));
            var isClosed = UserManager.Instance.Information.Level < game.Level();
            Add(new Image(game.Picture, 130) { Y = 26, Grey = isClosed ? 1 : 0 });
            Add(m_Plate = new Fit { Padding = new Edges(14, 4), Y = -36, Content = { new Frame("ui/label") { Stretch = 0 }, m_Words } });
            Add(new Label(game.Name, TextLook.Gold, 26) { Y = -76, MaxWidth = PlaceTiles.TILE - 16 });
            foreach (var mark in Features.Bring(feature => feature.OnDestination(game.Destination)))
            {
                (mark.Position, mark.Scale) = (new Vector2(58, 76), new Vector2(0.62f));
                Add(mark);
            }
            if (game.IsNew)
                Add(new Frame("ui/badge")
                {
                    Name = "NewMark",
                    Size = new Vector2(44),
                    Position = new Vector2(-62, 80),
                    Content = { new Label("!", TextLook.Light, 24) { Y = 1 } },
                });
            if (!isClosed) return;
            Add(new Frame("ui/label")
            {
                Size = new Vector2(104, 52),
                Y = 26,
                Content = { new Image("icons/lock", 40) { X = -22 }, new Label($"{game.Level()}", TextLook.Light, 30) { X = 20 } },
            });
        }

        protected override void OnEnable()
        {
            Hear(TimeEvents.OnSecondPassed, Refresh);
            Refresh();
        }

        /// <summary>Shows what the tent's plate says about this game, which may go on while the tiles are open.</summary>
        private void Refresh()
        {
            m_Words.Text = m_Game.Progress() is { IsEmpty: false } progress ? progress : m_Game.News();
            m_Plate.Active = !m_Words.Text.IsEmpty;
        }

        protected override void OnPress()
        {
            m_Shut();
            m_Game.Open();
        }
    }
}
