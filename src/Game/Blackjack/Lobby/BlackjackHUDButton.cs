using System.Numerics;
using Quillfern.Engine.Ui;
using Quillfern.GameBase;
using Quillfern.GameBase.Core.Configuration;
using Quillfern.GameBase.Core.Events;
using Quillfern.GameBase.Core.Storage;
using Quillfern.GameBase.Hud.Places;
using Quillfern.GameBase.Lobby.Catalogue;
using Quillfern.GameBase.Ui;
using Quillfern.Protocol.LuckyDice;

namespace Quillfern.Game.Blackjack.Lobby;

/// <summary>
/// The lobby's button for the blackjack tables. When the player can play at one of them, it asks for attention until they have seen the
/// list of tables.
/// </summary>
public sealed class BlackjackHUDButton : FootButton
{
    private const string NEW_LABEL_SHOWN = "blackjack_new_label_shown_key";

    private const float SECONDS = 3;

    private readonly TipBalloon m_Tip = new() { Y = 56 };
    private readonly Image m_Picture, m_Lock = new("icons/lock", 58) { Position = new Vector2(-104, -6) };

    public BlackjackHUDButton() : this(new Image("icons/blackjack", 100)) { }

    private BlackjackHUDButton(Image picture) : base(picture, Text.Key("BLACKJACK"), static () => { })
    {
        m_Picture = picture;
        Face.Add(m_Lock);
        Face.Add([.. Features.Bring(static feature => feature.OnButton(TournamentType.Blackjack))]);
        Add(m_Tip);
        Refresh();
    }

    /// <summary>Whether the player has already seen the list of tables.</summary>
    public static bool IsKnown
    {
        get => SaveAndLoadProxy.Instance.LoadBool(NEW_LABEL_SHOWN);
        set => SaveAndLoadProxy.Instance.SaveBool(NEW_LABEL_SHOWN, value);
    }

    /// <summary>
    /// The first table that the player's level will open. Null if they can already play at one, or if there are no tables.
    /// </summary>
    private static Tournament? FirstLocked
    {
        get
        {
            Tournament[] tables = [.. TournamentManager.Instance.GetTournamentsByType(TournamentType.Blackjack)];
            return Array.TrueForAll(tables, static table => table.Locked) ? tables.MinBy(static table => table.Template.Level) : null;
        }
    }

    protected override void OnEnable()
    {
        base.OnEnable();
        Hear(TournamentManager.Instance.Changed, Refresh);
        HearAny(PopupEvents.OnPopupOpened, m_Tip.Hide);
        // Missions and the gift calendar lead to the list of tables, too.
        HearAny(PopupEvents.OnPopupOpened, Refresh);
    }

    protected override void OnClick()
    {
        if (FirstLocked is { } table) m_Tip.Show(Text.Key("LEVEL_X_REQUIRED", ("LEVEL", $"{table.Template.Level}")), displayTime: SECONDS);
        else PopupManager.Instance.Show(new BlackjackChoice());
    }

    private void Refresh()
    {
        Tournament[] tables = [.. TournamentManager.Instance.GetTournamentsByType(TournamentType.Blackjack)];
        var open = tables.Count(static table => table is { Locked: false, State: not TournamentState.Maintenance });
        if (DataPairManager.Instance.GetBool(LuckyDiceSettings.SHOWN_IN_LOBBY) && tables.Length > 0) Show();
        else Hide();
        Words = FirstLocked is { } locked ? Text.Key("LEVEL_X", ("LEVEL", $"{locked.Template.Level}"))
            : open == 0 ? Text.Key("MAINTENANCE") : Text.Key("X_OF_Y_TABLES", ("AMOUNT", $"{open}"), ("ALL", $"{tables.Length}"));
        (m_Lock.Active, m_Picture.Grey, m_Picture.Alpha) = FirstLocked is null ? (false, 0, 1) : (true, 1, 0.6f);
        Calls = Invites = FirstLocked is null && !IsKnown;
    }
}
