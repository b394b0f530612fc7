using System.Numerics;
using Quillfern.Engine;
using Quillfern.Engine.Drawing;
using Quillfern.Engine.Motion;
using Quillfern.Engine.Ui;
using Quillfern.Game.Leaderboards;
using Quillfern.GameBase.Core.Sounds;
using Quillfern.GameBase.Ui;
using Quillfern.Protocol.Tables;

namespace Quillfern.Game.Cups;

/// <summary>A lantern for each seat, on a rope across the garden.</summary>
internal sealed class Lanterns : Node
{
    private const float WIDTH = 1980, SAG = 96, ROPE_Y = 176;
    private const float STEP = 284;
    private const int MOST_IN_A_ROW = 6;

    private readonly List<Lantern> m_All = [];

    public Lanterns(int seats)
    {
        // From seven seats on there are two ropes.
        var rows = seats > MOST_IN_A_ROW ? 2 : 1;
        var scale = seats > 5 ? 0.75f : 1;
        for (var row = 0; row < rows; row++)
        {
            var y = rows == 1 ? ROPE_Y : 360 - 300 * row;
            var count = rows == 1 ? seats : row == 0 ? (seats + 1) / 2 : seats / 2;
            Add(new Rope(WIDTH, SAG) { Y = y });
            for (var i = 0; i < count; i++)
            {
                var x = (i - (count - 1) / 2f) * STEP * scale;
                var lantern = new Lantern { Position = new Vector2(x, Rope.HeightAt(x, WIDTH, SAG) + y), Scale = new Vector2(scale) };
                m_All.Add(lantern);
                Add(lantern);
            }
        }
    }

    /// <summary>
    /// Lights a free lantern for each new player, the first one for the local player. The lantern of a player who has left goes dark.
    /// </summary>
    /// <param name="players">The players at the table.</param>
    /// <param name="isHeard">Whether to play a sound when somebody comes, since the local player is looking at this table.</param>
    public void Light(IReadOnlyList<PokerPlayerData> players, bool isHeard)
    {
        var hasNew = false;
        foreach (var gone in m_All.Where(lantern => lantern.Guest is { } guest && players.All(player => player.UserID != guest))) gone.Show(null);
        foreach (var player in players.OrderByDescending(static player => player.IsClientUser))
        {
            if (m_All.Exists(lantern => lantern.Guest == player.UserID) || m_All.Find(static lantern => lantern.Guest is null) is not { } free) continue;
            free.Show(player);
            hasNew = true;
        }
        if (!hasNew) return;
        foreach (var lantern in m_All) lantern.Swing();
        if (isHeard && players.Count > 1) SoundManager.Instance.PlaySound(SoundNames.PLAYER_JOIN, oneShot: true);
    }

    private sealed class Lantern : Node
    {
        private static readonly TextLook m_Own = TextLook.Plain with { Name = "OwnName", Top = "#8CCBFF", Bottom = "#8CCBFF" };

        private const float REST = 1, DARK = 0.3f;

        /// <summary>The plates of two long names beside each other don't touch.</summary>
        private const float LONGEST_NAME = 236, BESIDE_NAME = 16;

        private readonly Image m_Picture = new("cups/lantern", 260) { Y = -160 };
        private readonly Image m_Glow = new("fx/glow", 460) { Y = -147, Light = true, Tint = "#FFD27A90", Scale = Vector2.Zero };
        private readonly Node m_Inside = new() { Y = -147 };

        public Lantern()
        {
            Add(m_Glow);
            Add(m_Picture);
            Add(m_Inside);
            Show(null);
            Sway();
        }

        public int? Guest { get; private set; }

        public void Show(PokerPlayerData? player)
        {
            if (Guest is not null && player is null) GoOut();
            Guest = player?.UserID;
            m_Picture.Show(player is null ? "cups/lantern" : "cups/lantern_lit");
            m_Inside.Clear();
            if (player is null)
            {
                m_Inside.Add(new Loader(76));
                return;
            }
            var face = new PressArea(() => LeaderboardEntryView.Open(player.UserID), rim: 8)
            {
                Name = "GuestFace",
                ComesLast = true,
                Size = new Vector2(168),
                Content =
                {
                    new Portrait(player.UserID, player.UserAvatarURL, 125),
                    new Image("ui/avatar_frame", 168),
                },
            };
            m_Inside.Add(face);
            var name = new Label(player.IsClientUser ? Text.Key("YOU") : player.UserName, player.IsClientUser ? m_Own : TextLook.Plain, 26)
            { MaxWidth = LONGEST_NAME, Smallest = 16 };
            m_Inside.Add(new Frame("ui/label")
            {
                Size = new Vector2(Math.Max(186, name.PreferredSize.X + 2 * BESIDE_NAME), 52),
                Y = -125,
                Content = { name },
            });
            face.Scale = Vector2.Zero;
            face.TweenScale(1, 0.25f, Ease.OutBack);
            m_Glow.TweenScale(1.3f, 0.2f, Ease.OutQuad).OnComplete(() => m_Glow.TweenScale(1, 0.2f, Ease.InOutSine));
        }

        /// <summary>Swings the lantern, since somebody has come and has moved the rope.</summary>
        public void Swing()
        {
            Tween.Kill(this);
            new Sequence().Append(this.TweenRotation(3, 0.3f, Ease.OutSine)).Append(this.TweenRotation(-2.4f, 0.5f, Ease.InOutSine))
                .Append(this.TweenRotation(REST, 0.7f, Ease.InOutSine)).Of(this).OnComplete(Sway);
        }

        /// <summary>Lets the lantern sway at its own pace.</summary>
        private void Sway()
        {
            Rotation = REST;
            this.TweenRotation(-REST, 1.8f + Random.Shared.NextSingle(), Ease.InOutSine).Forever(Rounds.Yoyo);
        }

        private void GoOut()
        {
            var light = new Image("cups/lantern_lit", 260) { Position = m_Picture.Position };
            Insert(2, light);
            light.TweenAlpha(0, DARK, Ease.Linear).OnComplete(light.Destroy);
            m_Glow.TweenScale(0, DARK, Ease.InQuad);
        }
    }
}
