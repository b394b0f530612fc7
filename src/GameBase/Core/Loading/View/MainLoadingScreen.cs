using System.Collections;
using System.Numerics;
using Quillfern.Engine;
using Quillfern.Engine.Drawing;
using Quillfern.Engine.Motion;
using Quillfern.Engine.Ui;
using Quillfern.GameBase.Core.Lifecycle;
using Quillfern.GameBase.Core.Sounds;
using Quillfern.GameBase.Ui;

namespace Quillfern.GameBase.Core.Loading.View;

/// <summary>
/// Covers the game until the first scene is ready. It shows the logo at first, then the loading bar with a tip, and at the end a flight
/// through the logo's first letter into the scene.
/// </summary>
public sealed class MainLoadingScreen : Node
{
    private static readonly Vector2 m_BarPlace = new(0, -172);
    private static readonly Vector2 m_TipPlace = new(50, -340);

    private readonly Backdrop m_Backdrop;
    private readonly Logo m_Logo = new();
    private readonly LoadingBar m_Bar = new() { Position = m_BarPlace, Active = false };
    private readonly LoadingTip m_Tip = new() { Position = m_TipPlace, Active = false };
    private readonly Label m_TimedOut = new("", TextLook.Plain, 26);
    private readonly Node m_LateNotice;
    private readonly FootNote m_FootNote = new();
    private readonly FlyingLetters m_Letters;
    private readonly Node m_Middle;

    public MainLoadingScreen(StartScreenVisual? visual = null)
    {
        Stretch = 0;
        m_Backdrop = new Backdrop(visual);
        m_Letters = new FlyingLetters(m_Backdrop) { Active = false };
        m_LateNotice = new Fit
        {
            Name = "LoadingTimedOut",
            Y = -300,
            Padding = new Edges(36, 18),
            Active = false,
            Content =
            {
                new Frame("ui/label") { Stretch = 0 },
                new Column
                {
                    Spacing = 18,
                    Content =
                    {
                        m_TimedOut,
                        new Button("ui/btn_blue", Text.Key("EXIT"), static () => ApplicationManager.Instance.QuitGame(), 30)
                        { Name = "QuitButton", Size = new Vector2(340, 84) },
                    },
                },
            },
        };
        m_Middle = new Node { Size = Screen.Design, Content = { m_Logo, m_Bar, m_Tip, m_LateNotice } };
        Add(new Blocker());
        Add(m_Backdrop);
        Add(m_FootNote);
        Add(m_Middle);
        Add(m_Letters);
        ShowStart();
    }

    /// <summary>Fades in when all pictures are ready, so that they don't appear one by one.</summary>
    public async void AppearWhenReady()
    {
        Alpha = 0;
        var pictures = Stage.Current.Host.Prepare([Visual.Background, Visual.Overlay, "logo/letters", "logo/quill", "fx/glow", "scenes/cloud", "ui/label"]);
        await Waits.WaitForTask(pictures, DestroyToken);
        if (!IsDestroyed) this.TweenAlpha(1, 0.4f, Ease.Linear);
    }

    public StartScreenVisual Visual { get => m_Backdrop.Visual; set => m_Backdrop.Visual = value; }
    public string Step { set => m_FootNote.Step = value; }

    /// <summary>Tells the player that the server's first answer is late.</summary>
    /// <param name="isServerUp">Whether the server is running. If not, the game's own server is still starting.</param>
    public void TellTimedOut(bool isServerUp)
    {
        var reason = Text.Key(isServerUp ? "LOADING_FAILED_DEV" : "LOADING_SERVER_STARTS");
        m_TimedOut.Text = Text.By(() => $"{Text.Key("LOADING_FAILED")} {reason}");
        m_LateNotice.Active = true;
    }

    public void HideLateNotice() => m_LateNotice.Active = false;

    /// <summary>Shows the logo alone, in the same place as on the log-in screen.</summary>
    public void ShowStart()
    {
        StopRoutines();
        foreach (var part in (ReadOnlySpan<Node>)[this, m_Backdrop, m_Logo, m_Bar, m_Tip, m_FootNote, m_Letters])
        {
            Tween.Kill(part);
            part.Alpha = 1;
        }
        m_Backdrop.Close();
        m_Backdrop.Shade = 0;
        m_Logo.Dress();
        m_Logo.Place(LogoPlace.Start);
        m_Logo.Active = m_FootNote.Active = true;
        m_Bar.Active = m_Tip.Active = m_Letters.Active = m_LateNotice.Active = false;
    }

    /// <summary>Shows the loading bar and a tip. The player has logged in, and their data is being loaded.</summary>
    public void ShowBar()
    {
        ShowStart();
        m_Logo.MoveTo(LogoPlace.Loading, 0.5f);
        Tween.To(m_Backdrop, static backdrop => backdrop.Shade, static (backdrop, shade) => backdrop.Shade = shade, 0.12f, 0.5f);
        m_Bar.Reset();
        m_Bar.Active = m_Tip.Active = true;
        m_Tip.ShowOne(Random.Shared);
        foreach (var part in (ReadOnlySpan<Node>)[m_Bar, m_Tip])
        {
            part.Alpha = 0;
            part.TweenAlpha(1, 0.2f);
            part.Scale = new Vector2(0.9f);
            part.TweenScale(1, 0.2f);
        }
    }

    public void ShowProgress(int percentage)
    {
        HideLateNotice();
        m_Bar.MoveTo(percentage / 100f);
    }

    /// <summary>Plays the flight into the scene that is now ready behind this screen.</summary>
    /// <param name="wait">Seconds to wait before the flight, so that the scene is running smoothly.</param>
    /// <param name="begun">Called at the start of the flight, a moment before the scene can be seen.</param>
    /// <param name="done">Called when this screen is no longer visible.</param>
    public void FlyThrough(float wait, Action begun, Action done) => Run(Flight(wait, begun, done));

    protected override bool Arranges => true;
    protected override void Arrange() => m_Middle.Scale = new Vector2(WindowShape.Grown);

    private IEnumerator Flight(float wait, Action begun, Action done)
    {
        m_Bar.MoveTo(1, 0.1f);
        yield return new Seconds(wait);
        begun();
        this.DelayedAction(static () => SoundManager.Instance.PlaySound(SoundNames.FLY_THROUGH_O), 0.2f);
        yield return new Seconds(0.4f);

        // The letters move back a little first, while the hole opens and everything else leaves the screen.
        m_Letters.Rest = m_Logo.Scale.X * m_Middle.Scale.X;
        m_Letters.Position = (m_Logo.Position + Logo.Hole * m_Logo.Scale) * m_Middle.Scale;
        (m_Letters.Zoom, m_Letters.Open, m_Letters.Active) = (1, 0, true);
        m_Logo.Letters.Visible = false;
        m_Logo.Undress(0.3f);
        m_Backdrop.Part(0.3f, Ease.InQuint);
        foreach (var part in (ReadOnlySpan<Node>)[m_Tip, m_FootNote]) part.TweenAlpha(0, 0.1f);
        m_Letters.TweenOpen(1, 0.2f, Ease.OutSine);
        m_Letters.TweenZoom(0.94f, 0.14f, Ease.OutSine);
        yield return new Seconds(0.14f);

        m_Bar.TweenAlpha(0, 0.05f);
        m_Letters.TweenZoom(40, 0.3f, Ease.InQuint);
        Tween.To(m_Backdrop, static backdrop => backdrop.Zoom, static (backdrop, zoom) => backdrop.Zoom = zoom, 1.5f, 0.3f, Ease.InQuint);
        yield return new Seconds(0.05f);

        m_Letters.TweenPosition(Vector2.Zero, 0.3f, Ease.InQuint);
        yield return new Seconds(0.25f);

        this.TweenAlpha(0, 0.1f, Ease.OutSine).OnComplete(done);
    }
}
