using System.Globalization;
using System.Numerics;
using Quillfern.Engine;
using Quillfern.Engine.Drawing;
using Quillfern.Engine.Hosting;
using Quillfern.Engine.Ui;
using Quillfern.GameBase.Core.Configuration;
using Quillfern.GameBase.Core.Diagnostics;
using Quillfern.GameBase.Core.Display;
using Quillfern.GameBase.Core.Events;
using Quillfern.GameBase.Core.Lifecycle;
using Quillfern.GameBase.Core.Localisation;
using Quillfern.GameBase.Core.Player;
using Quillfern.GameBase.Core.Sounds;
using Quillfern.GameBase.Net.Http.Cache;
using Quillfern.GameBase.Tables;
using Quillfern.GameBase.Ui;

namespace Quillfern.GameBase.Hud.Menu;

/// <summary>The settings, in groups of tiles. Options that have no effect on this device are left out.</summary>
public sealed class SettingsPopup : BasePopup
{
    private const float WIDTH = 1320;
    private const float INNER = WIDTH - 104;
    private const float LIST = INNER - 88;
    private const float MOST_HEIGHT = 748;
    private const float GAP = 8;
    private const string FULL_SCREEN = "FULL_SCREEN";

    private RoundButton? m_CopyButton;

    /// <summary>
    /// Events after which the tiles are redrawn. Most settings are changed in popups of their own, so the closing of a popup is one of
    /// these events. Full screen can also be changed by F11 or by the system.
    /// </summary>
    protected override IEnumerable<IEvent> Follows =>
    [
        GameEvents.OnFullScreenChanged, GameEvents.OnResolutionChanged, PopupEvents.OnPopupClosed, PopupEvents.OnLeavingCostChanged,
        .. Features.Bring(static feature => feature.InSettings).SelectMany(static entry => entry.Follows),
    ];

    protected override Node Build() => new PopupPanel(Text.Key("SETTINGS"), Hide)
    {
        Size = new Vector2(WIDTH, 0),
        Y = -28,
        With = { new GivesWay() },
        Content =
        {
            new Column
            {
                Padding = new Edges(0, 76, 0, 24),
                Spacing = 12,
                Content = { MakeList(), MakeFoot() },
            },
        },
    };

    private static ListWell MakeList()
    {
        var list = new ListWell(INNER, MOST_HEIGHT) { Padding = new Edges(20), Spacing = GAP };
        SettingsEntry[] entries = [.. Features.Bring(static feature => feature.InSettings)];
        Group("SOUND",
        [
            SettingsTile.Switch("icons/music", "MUSIC", Sounds.MusicEnabled, static on => Sounds.MusicEnabled = on),
            SettingsTile.Switch("icons/speaker", "SOUNDS", Sounds.SFXEnabled, static on => Sounds.SFXEnabled = on),
        ]);
        Group("GAME",
        [
            .. LanguageManager.Instance.OfferedLanguages.Count() > 1 ? (ReadOnlySpan<Node>)[MakeLanguage()] : [],
            .. Stage.Current.Host.Display is { } display ? (ReadOnlySpan<Node>)[MakeFullScreen(display)] : [],
            .. CanResize ? (ReadOnlySpan<Node>)[MakeWindowSize()] : [],
        ]);
        Group("ACCOUNT",
        [
            // Below all others, players would have to scroll to find it.
            SettingsTile.Opening("icons/door", "LOGOUT", AskToLogOut),
            .. entries.Select(static entry => entry.Open is { } open
                ? SettingsTile.Opening(entry.Icon, entry.Key, open, entry.Value)
                : SettingsTile.Settled(entry.Icon, entry.Key)),
        ]);
        if (UserManager.Instance.Information.Developer) Group("DEVELOPER",
        [
            SettingsTile.Switch("icons/eye", "SAFE_AREA", SafeArea.IsShown, static on => SafeArea.IsShown = on),
            SettingsTile.Switch("icons/clock", "FRAME_COUNTER", Frames.IsShown, static on => Frames.IsShown = on),
            SettingsTile.Opening("icons/bin", "CLEAR_CACHE", ClearCache),
        ]);
        return list;

        void Group(string key, Node[] tiles)
        {
            if (tiles.Length == 0) return;
            list.Content.Add(new Node
            {
                Size = new Vector2(LIST, 44),
                Content = { new Label(Text.Key(key), TextLook.Faint, 26) { Anchor = Anchors.Left, X = 8 } },
            });
            foreach (var pair in tiles.Chunk(2))
            {
                foreach (var entry in entries)
                    if (!entry.Cost.IsEmpty && Array.FindIndex(pair, tile => tile.Name == entry.Key) is >= 0 and var place)
                        list.Content.Add(SettingsTile.CostOf(entry, LIST, place == 0 ? Anchors.Left : Anchors.Right));
                var row = new Row { Size = new Vector2(LIST, SettingsTile.HEIGHT), Spacing = 16, Even = true };
                row.Add(pair);
                list.Content.Add(row);
            }
        }
    }

    private static Node MakeFullScreen(IDisplay display) =>
        SettingsTile.Switch("icons/screen", FULL_SCREEN, display.IsFullScreen, ResolutionManager.Instance.SetFullScreen);

    private static Node MakeWindowSize() => SettingsTile.Opening(
        "icons/screen", "WINDOW_SIZE", PopupManager.Instance.Show<ResolutionSelectPopup>,
        ResolutionSelectPopup.Describe(ResolutionManager.Instance.CurrentResolution));

    private static Node MakeLanguage() => SettingsTile.Opening(
        "icons/globe", "LANGUAGE", PopupManager.Instance.Show<LanguageSelectPopup>, CurrentLanguage);

    private Node MakeFoot()
    {
        var config = ApplicationManager.Instance.Config;
        m_CopyButton = new RoundButton("ui/btn_round_naked", "icons/copy", CopyPlayerId, 84) { Name = "CopyButton", IconPart = 0.46f };
        return new Node
        {
            Size = new Vector2(INNER - 16, 84),
            Content =
            {
                new Row
                {
                    Anchor = Anchors.Left,
                    Spacing = 16,
                    Content =
                    {
                        new Label(Text.Key("PLAYER_X", ("ID", PlayerId)), TextLook.Faint, 24) { Name = "UserID" },
                        m_CopyButton,
                    },
                },
                new Label(config.EnvironmentType == EnvironmentType.Local ? Text.Key("LOCAL_SERVER") : $"{config.EnvironmentType}", TextLook.Faint, 24)
                {
                    Name = "ServerType",
                    Active = !config.Release,
                },
                new Label(Text.Key("VERSION_X", ("VERSION", config.BuildVersion)), TextLook.Faint, 24)
                {
                    Name = "VersionNumber",
                    Anchor = Anchors.Right,
                },
            },
        };
    }

    /// <summary>Copies the player's id and shows a tick for a moment.</summary>
    private void CopyPlayerId()
    {
        Stage.Current.Host.Clipboard = PlayerId;
        if (m_CopyButton is not { } button) return;
        button.Icon = "icons/check";
        button.DelayedAction(() => button.Icon = "icons/copy", 1.5f);
    }

    private static bool CanResize => Stage.Current.Host.Display is { IsFullScreen: false } && ResolutionManager.Instance.Resolutions.Count > 0;
    private static Text CurrentLanguage => Text.Key(LanguageManager.Instance.CurrentLanguage.ToUpperInvariant());
    private static SoundManager Sounds => SoundManager.Instance;
    private static FrameCounter Frames => FrameCounter.Instance;

    private static string PlayerId => UserManager.Instance.Information.UserID.ToString(CultureInfo.InvariantCulture);

    private static void ClearCache()
    {
        CacheManager.ClearAtNextStart();
        PopupManager.Instance.Show(new MessagePopupParams
        {
            Title = Text.Key("CLEAR_CACHE"),
            Message = Text.Key("CLEAR_CACHE_MESSAGE"),
            ButtonText = Text.Key("QUIT"),
            ButtonAction = ApplicationManager.Instance.QuitGame,
            ShowCloseButton = true,
        });
    }

    private static void AskToLogOut() => PopupManager.Instance.Show(new DecisionPopupParams
    {
        Title = Text.Key("LOGOUT"),
        Message = LeaveQuestion.Describe(static () => GamesController.Instance.LogoutCost, Text.Key("LOGOUT_DECISION_MESSAGE")),
        Follows = PopupEvents.OnLeavingCostChanged,
        YesText = Text.Key("LOGOUT"),
        NoText = Text.Key("STAY"),
        YesPicture = "ui/btn_red",
        YesAction = Session.Instance.Logout,
    });
}
