using System.Numerics;
using Quillfern.Engine;
using Quillfern.Engine.Drawing;
using Quillfern.Engine.Puppets;
using Quillfern.Engine.Ui;
using Quillfern.GameBase.Ui;

namespace Quillfern.Game.Accounts.Consent;

/// <param name="Answered">Called when the player has chosen. The log-in waits for that.</param>
/// <param name="OnlySettings">
/// Whether the player wants to change what they have allowed. With the newer of the two privacy policies, only the options are then shown.
/// </param>
public sealed record ConsentQuestion(Action? Answered = null, bool OnlySettings = false) : IPopupArguments<ConsentPopup>;

/// <summary>
/// Explains what the game stores about the player, and lets them choose what they allow. During the log-in, the player has to answer; from
/// the settings, they can leave without a change.
/// </summary>
public sealed class ConsentPopup : BasePopup<ConsentQuestion>
{
    private const float WIDTH = 1160;
    private const float INNER = WIDTH - 128;
    private const float HALF = (INNER - 16) / 2;

    private static readonly Vector2 m_Well = new(INNER, 504);

    private Node? m_Reading;
    private Node? m_Choosing;
    private IReadOnlyList<ConsentOption> m_Options = [];

    public override bool DontHideOnQuit => Arguments.Answered is not null;
    public override PopupKind Kind => PopupKind.Screen;
    public override bool AnimateMenu => true;

    protected override Node Build()
    {
        var host = new PuppetView("host") { Position = new Vector2(-812, -414), Scale = new Vector2(0.87f) };
        host.Puppet.Play("explain");
        m_Reading = MakeReading();
        m_Choosing = MakeChoosing();
        ShowState(isReading: !OnlySettings);
        Action? close = DontHideOnQuit ? null : Hide;
        var panel = new PopupPanel(Text.Key("GDPR_TITLE"), close)
        {
            Stretch = 0,
            Content =
            {
                m_Reading,
                m_Choosing,
                Link(Consent.OrvaneGDPRFlowEnabled ? "GDPR_PRIVACY_NOTICE" : "GDPR_PRIVACY_POLICY", Consent.PrivacyPolicyClicked, -1),
                Link("GDPR_TERMS", Consent.TermsClicked, 1),
            },
        };
        return new Node { Size = new Vector2(WIDTH, 912), Position = new Vector2(136, -28), Content = { host, panel } };
    }

    /// <summary>
    /// Called when Escape is pressed. Leads from the options back to the explanation, as the arrow does. Where there is no arrow, closes
    /// the popup if the player may close it.
    /// </summary>
    public override bool Dismiss()
    {
        if (OnlySettings || m_Choosing is not { Active: true }) return base.Dismiss();
        ShowState(isReading: true);
        return true;
    }

    private static ConsentManager Consent => ConsentManager.Instance;
    private bool OnlySettings => Arguments.OnlySettings && Consent.OrvaneGDPRFlowEnabled;

    private Node MakeReading() => new()
    {
        Name = "Reading",
        Stretch = 0,
        Content =
        {
            new ScrollWell
            {
                Size = m_Well,
                Y = 116,
                Content =
                {
                    new Column
                    {
                        Anchor = Anchors.TopLeft,
                        Padding = new Edges(36, 32),
                        Content =
                        {
                            new Label(Consent.Fill(Consent.PrivacyPolicyLanguageKey), TextLook.Read, 26)
                            {
                                Name = "GeneralInfo",
                                Size = new Vector2(INNER - 128, 0),
                                Wraps = true,
                                LineHeight = 1.5f,
                                Align = Anchors.TopLeft,
                            },
                        },
                    },
                },
            },
            Answer("ui/btn_naked", "GDPR_OTHER_OPTIONS", () => ShowState(isReading: false), -1, 38),
            Answer("ui/btn_orange", "GDPR_ACCEPT_ALL", OnClickAcceptAll, 1, 42),
        },
    };

    private Node MakeChoosing()
    {
        var choice = Consent.Choice;
        var isOrvane = Consent.OrvaneGDPRFlowEnabled;
        m_Options =
        [
            .. isOrvane ? (ReadOnlySpan<ConsentOption>)[] : [Option("NEEDED", null), Option("FAULTS", null)],
            Option("OFFERS", choice.Remarketing),
            .. isOrvane ? (ReadOnlySpan<ConsentOption>)[] : [Option("GROUPS", choice.Segmentation)],
            Option("NEWSLETTER", choice.Newsletter),
            Option("ADS_SERVICES", choice.GoogleAdsServices),
            Option("ANALYTICS_SERVICES", choice.GoogleAnalyticsServices),
        ];
        var rows = new Column { Anchor = Anchors.TopLeft, Padding = new Edges(16), Spacing = 8 };
        foreach (var option in m_Options) rows.Add(option.Row);
        var acceptAll = Answer("ui/btn_naked", "GDPR_ACCEPT_ALL", OnClickAcceptAll, -1, 38);
        acceptAll.Active = !OnlySettings;
        return new Node
        {
            Name = "Choosing",
            Stretch = 0,
            Content =
            {
                new RoundButton("ui/btn_round_blue", "icons/back", () => ShowState(isReading: true), 112)
                {
                    Name = "BackButton",
                    Anchor = Anchors.TopLeft,
                    Pivot = Anchors.Centre,
                    Position = new Vector2(22, -22),
                    Active = !OnlySettings,
                },
                new ScrollWell { Size = m_Well, Y = 116, Content = { rows } },
                acceptAll,
                Answer("ui/btn_orange", "GDPR_SAVE_AND_CLOSE", OnClickSaveAndClose, OnlySettings ? 0 : 1, 42),
            },
        };
    }

    private ConsentOption Option(string name, bool? isOn) => new(name, isOn, ShowMoreInformation);

    private static Button Link(string key, Action open, int side) => new("ui/btn_naked_small", Text.Key(key), open, 24)
    {
        Name = key,
        Size = new Vector2(HALF, 64),
        Position = new Vector2(side * (HALF + 16) / 2, -188),
    };

    private static Button Answer(string picture, string key, Action press, int side, float type) => new(picture, Text.Key(key), press, type)
    {
        Name = key,
        Size = new Vector2(HALF, 112),
        Position = new Vector2(side * (HALF + 16) / 2, -332),
    };

    private void ShowState(bool isReading)
    {
        m_Reading?.Active = isReading;
        m_Choosing?.Active = !isReading;
        // The text and the options always begin at their top, even if the player has scrolled them before.
        foreach (var list in (isReading ? m_Reading : m_Choosing)?.Find<ScrollView>() ?? [])
        {
            list.Stop();
            list.Offset = Vector2.Zero;
        }
    }

    /// <summary>Opens one explanation and closes the others, so that the list stays short.</summary>
    private void ShowMoreInformation(ConsentOption clicked)
    {
        foreach (var option in m_Options) option.IsOpen = option == clicked && !option.IsOpen;
    }

    private void OnClickAcceptAll() => Save(ConsentChoice.All);

    private void OnClickSaveAndClose()
    {
        // Options that aren't offered keep their values.
        var inGroups = Consent.OrvaneGDPRFlowEnabled ? Consent.Choice.Segmentation : IsOn("GROUPS");
        Save(new ConsentChoice(IsOn("OFFERS"), inGroups, IsOn("NEWSLETTER"), IsOn("ADS_SERVICES"), IsOn("ANALYTICS_SERVICES")));

        bool IsOn(string name) => m_Options.Single(option => option.Name == name).IsOn;
    }

    private void Save(ConsentChoice choice)
    {
        Consent.SetGDPRSettings(choice, OnlySettings);
        Hide();
        Arguments.Answered?.Invoke();
    }
}
