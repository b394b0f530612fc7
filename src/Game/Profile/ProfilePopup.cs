using System.Globalization;
using System.Numerics;
using Quillfern.Engine;
using Quillfern.Engine.Drawing;
using Quillfern.Engine.Ui;
using Quillfern.Game.Core.Player;
using Quillfern.Game.Items;
using Quillfern.Game.Net.Http;
using Quillfern.Game.Net.Http.Services;
using Quillfern.Game.Ui;

namespace Quillfern.Game.Profile;

/// <summary>The signed-in player: who he is, how far he has come, and how he has fared at the tables.</summary>
public sealed class ProfilePopup : BasePopup
{
    private const float LEFT_WIDTH = 420, RIGHT_WIDTH = 720, HEIGHT = 660;
    private const float ROW_HEIGHT = 72;

    private Node m_Numbers = new();

    private static UserInformation User => UserManager.Instance.Information;

    protected override Node Build()
    {
        m_Numbers = new Node { Size = new Vector2(RIGHT_WIDTH, HEIGHT) };
        Show(UserManager.Instance.Statistics);
        return new PopupPanel(Text.Key("YOUR_PROFILE"), Hide)
        {
            Size = new Vector2(1300, 790),
            Y = -16,
            Content = { new Row { Y = -17, Spacing = 32, Content = { About(), m_Numbers } } },
        };
    }

    /// <summary>Those of the log-in may be some hands old.</summary>
    protected override async void OnShown()
    {
        if (!ExternalCommunicationManager.Instance.TokenIsSet) return;
        var numbers = m_Numbers;
        var reply = await UserService.GetProfile(User.UserID);
        if (!numbers.IsDestroyed && reply.IsResult(out var statistics)) Show(statistics);
    }

    private static Frame About() => new("ui/frame_sheet")
    {
        Size = new Vector2(LEFT_WIDTH, HEIGHT),
        Content =
        {
            new Image("fx/rays", 390) { Y = 174, Alpha = 0.35f, Tint = "#F2C264" },
            new OwnFaceButton(290) { Y = 174 },
            new Image("ui/level_mark", 92) { Position = new Vector2(92, 86) },
            new Label(User.Level.ToString(CultureInfo.InvariantCulture), TextLook.Light, 38) { Position = new Vector2(92, 84) },
            new Label(User.Name, TextLook.DarkBold, 38) { Name = "PlayerName", Y = -6, MaxWidth = 360 },
            new Label(Text.Key("AT_THE_TABLES_SINCE", ("DATE", Since)), TextLook.Faint, 22) { Y = -50, MaxWidth = 360 },
            new PopupChipCounter(308) { Position = new Vector2(12, -116) },
            Level(),
        },
    };

    private static string Since => Times.ConvertedDateTime(DateTimeOffset.FromUnixTimeSeconds(User.CreationDate).LocalDateTime, "MMMM yyyy");

    /// <summary>How far it is to the next level, and what that pays.</summary>
    private static Node Level()
    {
        var level = new Node { Y = -230 };
        if (LevelManager.Instance.GetLevelData(User.Level) is not { ExperienceNeeded: > 0 } data) return level;
        var isLast = LevelManager.Instance.GetLevelData(User.Level + 1) is null;
        var bar = new ProgressBar(356) { FillPicture = "ui/progress_fill_fern", ShowsText = false };
        bar.SetProgress(User.GetExperience(), data.ExperienceNeeded);
        level.Add(bar);
        level.Add(new Label(Text.Key("LEVEL_X", ("LEVEL", (User.Level + (isLast ? 0 : 1)).ToString(CultureInfo.InvariantCulture))), TextLook.DarkBold, 24)
        { Pivot = Anchors.Left, Position = new Vector2(-178, 36) });
        level.Add(new Label(Written(User.GetExperience()) + " / " + Written(data.ExperienceNeeded), TextLook.Faint, 22)
        { Pivot = Anchors.Right, Position = new Vector2(178, 36) });
        if (isLast || data.Chips == 0) return level;
        level.Add(new Image("icons/gift", 48) { Position = new Vector2(-152, -58) });
        level.Add(new Label(Text.Key("X_CHIPS_WAIT_THERE", ("AMOUNT", Written(data.Chips))), TextLook.Faint, 22)
        { Pivot = Anchors.Left, Position = new Vector2(-118, -58), MaxWidth = 290, Wraps = true, LineHeight = 1.15f });
        return level;
    }

    private void Show(UserStatistics statistics)
    {
        m_Numbers.Clear();
        m_Numbers.Add(BestHand(statistics.BestHand));
        var well = new Frame("ui/frame_well") { Anchor = Anchors.Bottom, Size = new Vector2(RIGHT_WIDTH, 4 * ROW_HEIGHT + 24) };
        (string Key, long Value)[] rows =
        [
            ("TOTAL_HANDS_PLAYED", statistics.TotalHandsPlayed), ("TOTAL_HANDS_WON", statistics.TotalHandsWon),
            ("BIGGEST_POT_WON", statistics.BiggestPotWon), ("TOTAL_PLAYERS_BUSTED", statistics.TotalPlayersBusted),
        ];
        for (var i = 0; i < rows.Length; i++) well.Add(Number(rows[i].Key, rows[i].Value, i));
        m_Numbers.Add(well);
    }

    private static Frame BestHand(string hand)
    {
        var key = LanguageKeys.GetHandTypeLanguageKey(hand);
        return new("ui/frame_felt")
        {
            Anchor = Anchors.Top,
            Size = new Vector2(RIGHT_WIDTH, HEIGHT - 4 * ROW_HEIGHT - 40),
            Content =
            {
                new Image("fx/rays", 330) { X = 200, Alpha = 0.25f, Light = true },
                new Image("prizes/cup_gold", 210) { X = 200, Grey = key.Length == 0 ? 0.8f : 0, Alpha = key.Length == 0 ? 0.5f : 1 },
                new Label(Text.Key("BEST_HAND"), TextLook.Soft, 26) { Pivot = Anchors.Left, Position = new Vector2(-316, 36) },
                new Label(Text.Key(key.Length == 0 ? "NO_HAND_YET" : key), TextLook.Gold, 48) { Name = "BestHand", Pivot = Anchors.Left, Position = new Vector2(-316, -20), MaxWidth = 400 },
            },
        };
    }

    private static Node Number(string key, long value, int place)
    {
        var row = new Node { Size = new Vector2(RIGHT_WIDTH - 24, ROW_HEIGHT), Y = (1.5f - place) * ROW_HEIGHT };
        if (place % 2 == 1) row.Add(new Frame("ui/frame_sheet") { Stretch = 0, Alpha = 0.5f });
        row.Add(new Label(Text.Key(key), TextLook.Faint, 26) { Anchor = Anchors.Left, X = 32 });
        row.Add(new Label(Written(value), TextLook.DarkBold, 30) { Name = key, Anchor = Anchors.Right, X = -32 });
        return row;
    }

    private static string Written(long amount) => Amounts.StringFormatCurrencyWithoutSymbol(amount);
}
