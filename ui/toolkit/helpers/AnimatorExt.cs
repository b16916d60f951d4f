public static class AnimatorExt
{
    /// <summary>Fades into a state that starts at <paramref name="destinationTime"/> seconds. Without a fade it starts at 0.</summary>
    public static void CrossFade(this Animator animator, string state, float destinationTime, float blendTime) =>
        animator.CrossFadeFrom(state, blendTime, startSeconds: blendTime == 0 ? 0 : destinationTime);
}
